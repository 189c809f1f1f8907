namespace Vantor.SettingsData;

/// <summary>The settings of all power-ups. The name of each field is the power-up's id.</summary>
public class PowerUpConfigs : BaseData
{
    public PowerUpSCOffer scOffer = new();
    public PowerUpKick kick = new();
    public PowerUpCalculator calculator = new();
    public PowerUpMinusTwo minusTwo = new();
    public PowerUpExpert expertTip = new();
    public PowerUpSwap swap = new();
    public PowerUpRetry retry = new();
    public PowerUpExpellerBoot expellerBoot = new();
    public PowerUpWallet wallet = new();
    public PowerUpKickBig5 kickBig5 = new();
    public PowerUpSCOfferBig5 scOfferBig5 = new();

    (string Id, PowerUpConfig Config)[] All =>
    [
        (nameof(scOffer), scOffer),
        (nameof(kick), kick),
        (nameof(calculator), calculator),
        (nameof(minusTwo), minusTwo),
        (nameof(expertTip), expertTip),
        (nameof(swap), swap),
        (nameof(retry), retry),
        (nameof(expellerBoot), expellerBoot),
        (nameof(wallet), wallet),
        (nameof(kickBig5), kickBig5),
        (nameof(scOfferBig5), scOfferBig5),
    ];

    /// <summary>Returns the settings of a power-up, or null if the id is unknown.</summary>
    public PowerUpConfig? GetConfigForPowerUp(string id) => Array.Find(All, powerUp => powerUp.Id == id).Config;

    /// <summary>Returns the lowest level at which a power-up with a price in this currency is available, or int.MaxValue if there is none.</summary>
    public int GetUnlockLevelForCurrency(CurrencyType currency) => All
        .Where(powerUp => powerUp.Config.costData.currencySubType == currency)
        .Select(powerUp => powerUp.Config.unlockLevel)
        .DefaultIfEmpty(int.MaxValue)
        .Min();
}
