namespace Vantor;

/// <summary>Part of the haul shop's page for the car that is selected for the next hauls.</summary>
public class SelectedCarHaulShopState : HaulShopStateBase
{
    public Text inUseText = null!;
    public CostButtonUI upgradeButton = null!;

    public override void Enter()
    {
        base.Enter();
        FillUpgradeButton(upgradeButton);
    }

    public override bool CheckIsValidState() => haulShopData.IsSelectedCar(currentCar);
}
