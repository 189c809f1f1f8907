namespace Vantor;

/// <summary>The part of the haul shop's page that is shown if the displayed car is already selected for the next hauls.</summary>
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
