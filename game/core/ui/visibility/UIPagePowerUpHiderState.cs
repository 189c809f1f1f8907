namespace Vantor.UI;

/// <summary>Keeps the entry of a power-up hidden until the player's level unlocks it.</summary>
public class UIPagePowerUpHiderState : UIPageHiderState
{
    public AddressableScriptableReference<SettingsPowerUpScriptable> powerUpScriptable = new();
    public AddressableScriptableReference<RuntimePlayerStatusScriptable> runtimePlayerStatus = new();

    /// <summary>What the entry shows.</summary>
    public CurrencyType currencyType;

    int unlockLevel;

    protected override void OnCreated()
    {
        unlockLevel = powerUpScriptable.Value.Data.GetUnlockLevelForCurrency(currencyType);
        base.OnCreated();
    }

    public override bool CheckPage(string page) => runtimePlayerStatus.Value.Data.level >= unlockLevel && base.CheckPage(page);
}
