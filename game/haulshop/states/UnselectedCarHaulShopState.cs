namespace Vantor;

/// <summary>Owned, but another car is driven.</summary>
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
