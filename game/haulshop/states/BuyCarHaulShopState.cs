namespace Vantor;

/// <summary>Part of the haul shop's page for a car that the player can buy, for coins or real money.</summary>
public class BuyCarHaulShopState : HaulShopStateBase
{
    public CostButtonUI buyCostButton = null!;
    public IAPButton realMoneyButton = null!;

    public override void Enter()
    {
        base.Enter();
        FillBuyCarButton(buyCostButton, realMoneyButton);
    }

    public override bool CheckIsValidState() => !currentCar.hasPurchased && MeetsCarRequirements;
}
