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

    PowerUpConfig[] All =>
        [scOffer, kick, calculator, minusTwo, expertTip, swap, retry, expellerBoot, wallet, kickBig5, scOfferBig5];

    /// <summary>Returns the settings of a power-up, or null if the id is unknown.</summary>
    public PowerUpConfig? GetConfigForPowerUp(string id) => id switch
    {
        nameof(scOffer) => scOffer,
        nameof(kick) => kick,
        nameof(calculator) => calculator,
        nameof(minusTwo) => minusTwo,
        nameof(expertTip) => expertTip,
        nameof(swap) => swap,
        nameof(retry) => retry,
        nameof(expellerBoot) => expellerBoot,
        nameof(wallet) => wallet,
        nameof(kickBig5) => kickBig5,
        nameof(scOfferBig5) => scOfferBig5,
        _ => null,
    };

    /// <summary>Returns the lowest level at which a power-up with a price in this currency is available, or int.MaxValue if there is none.</summary>
    public int GetUnlockLevelForCurrency(CurrencyType currency) => All
        .Where(powerUp => powerUp.costData.currencySubType == currency)
        .Select(powerUp => powerUp.unlockLevel)
        .DefaultIfEmpty(int.MaxValue)
        .Min();
}
