using Vantor.StateMachine;

namespace Vantor;

/// <summary>The part of the page that is shown for cars in a certain state.</summary>
public abstract class HaulShopStateBase : Component, IState
{
    public UICarCell uiCarCell = null!;
    public HaulShopBuildingMenu haulShopBuildingMenu { get; private set; } = null!;

    /// <summary>Always true, because the next car may be in the same state.</summary>
    public bool CanTransitionTheSameState
    {
        get => true;
        set { }
    }

    protected PlayerHaulShopData haulShopData => haulShopBuildingMenu.haulShopData;

    protected CarData currentCar => haulShopBuildingMenu.CurrentCar;

    public void Initialize(HaulShopBuildingMenu menu) => haulShopBuildingMenu = menu;

    public virtual void Enter()
    {
        Object.SetActive(true);
        uiCarCell.Fill(currentCar);
    }

    public virtual void Exit() => Object.SetActive(false);

    /// <summary>Returns whether the car in view is in this state.</summary>
    public abstract bool CheckIsValidState();

    public void PurchaseHaulCar() => haulShopBuildingMenu.PurchaseHaulCar(currentCar).Forget();

    public void SetDefaultHaulCar() => haulShopBuildingMenu.SetDefaultHaulCar(currentCar).Forget();

    public void PurchaseHaulCarSlotdeCar() => haulShopBuildingMenu.PurchaseHaulCarSlot(currentCar).Forget();

    /// <summary>Fills the button that sells the next slots. Hides it if the car has no further upgrade.</summary>
    protected void FillUpgradeButton(CostButtonUI upgradeButton)
    {
        var next = currentCar.HasUpgrade ? currentCar.GetNextUpgrade() : null;
        upgradeButton.Object.SetActive(next is not null);
        if (next is null)
            return;
        upgradeButton.FillCheckCostButton(PurchaseHaulCarSlotdeCar, $"+{next.slot - currentCar.slots} {StringTables.Get(Texts.HaulShop, "space")}", next.cost);
    }

    protected void FillBuyCarButton(CostButtonUI buyCostButton, IAPButton payButton)
    {
        var price = currentCar.settingsCarData!.unlockCost;
        var isForRealMoney = price is { currencyType: EnumType.REAL_MONEY };
        buyCostButton.Object.SetActive(!isForRealMoney);
        payButton.Object.SetActive(isForRealMoney);
        if (isForRealMoney)
        {
            payButton.FillIAPButton(price!.currencySubType!,
                _ => haulShopBuildingMenu.SelectBoughtCar(currentCar).Forget(), label: StringTables.Get(Texts.HaulShop, "buy"));
            return;
        }
        buyCostButton.FillCheckCostButton(PurchaseHaulCar, StringTables.Get(Texts.HaulShop, "buy"), price);
    }
}
