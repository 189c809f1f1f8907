namespace Vantor;

/// <summary>Shown for a car that the player owns but hasn't selected.</summary>
public class UnselectedCarHaulShopState : HaulShopStateBase
{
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
