namespace Vantor;

/// <summary>Can be bought now, unless it costs real money.</summary>
public class BuyCarHaulShopState : HaulShopStateBase
{
    public CostButtonUI buyCostButton = null!;
    public Text notForSaleYet = null!;

    public override void Enter()
    {
        base.Enter();
        FillBuyCarButton(buyCostButton, notForSaleYet.Object);
    }

    public override bool CheckIsValidState() => !currentCar.hasPurchased && currentCar.settingsCarData!.CheckRequeriments(haulShopBuildingMenu.Status);
}
