namespace Vantor;

/// <summary>Shown for the car that is selected for the next haul.</summary>
public class SelectedCarHaulShopState : HaulShopStateBase
{
    public Text note = null!;
    public CostButtonUI upgradeButton = null!;

    public override void Enter()
    {
        base.Enter();
        FillUpgradeButton(upgradeButton);
    }

    public override bool CheckIsValidState() => haulShopData.IsSelectedCar(currentCar);
}
