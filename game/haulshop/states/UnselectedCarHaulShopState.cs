namespace Vantor;

/// <summary>Part of the haul shop's page for a car that the player owns but hasn't selected for hauls.</summary>
public class UnselectedCarHaulShopState : HaulShopStateBase
{
    /// <summary>Selects the car for the next hauls.</summary>
    public ButtonUI selectCarButton = null!;
    public CostButtonUI upgradeCarButton = null!;

    public override void Enter()
    {
        base.Enter();
        selectCarButton.SetAction(SetDefaultHaulCar);
        FillUpgradeButton(upgradeCarButton);
    }

    public override bool CheckIsValidState() => currentCar.hasPurchased && !haulShopData.IsSelectedCar(currentCar);
}
