namespace Vantor.UI;

/// <summary>Hides a power-up until the player's level unlocks it.</summary>
public class UIPagePowerUpHiderState : UIPageHiderState
{
    public AddressableScriptableReference<SettingsPowerUpScriptable> powerUpScriptable = new();
    public AddressableScriptableReference<RuntimePlayerStatusScriptable> runtimePlayerStatus = new();

    /// <summary>Identifies the power-up that the element shows. Power-ups are stored like currencies.</summary>
    public CurrencyType currencyType;

    int unlockLevel;

    protected override void OnCreated()
    {
        unlockLevel = powerUpScriptable.Value.Data.GetUnlockLevelForCurrency(currencyType);
        base.OnCreated();
    }

    public override bool CheckPage(string page) => runtimePlayerStatus.Value.Data.level >= unlockLevel && base.CheckPage(page);
}
