using Vantor.StateMachine;

namespace Vantor;

/// <summary>Base class for the parts of the haul shop's page. Each is shown for cars in a certain state, such as cars that can be bought.</summary>
public abstract class HaulShopStateBase : Component, IState
{
    public UICarCell uiCarCell = null!;
    public HaulShopBuildingMenu haulShopBuildingMenu { get; private set; } = null!;

    /// <summary>Always true: when the player scrolls to another car in the same state, this part of the page must be filled again.</summary>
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

    /// <summary>Returns whether this part of the page belongs to the car that is shown.</summary>
    public abstract bool CheckIsValidState();

    public void PurchaseHaulCar() => haulShopBuildingMenu.PurchaseHaulCar(currentCar).Forget();

    public void SetDefaultHaulCar() => haulShopBuildingMenu.SetDefaultHaulCar(currentCar).Forget();

    public void PurchaseHaulCarSlotdeCar() => haulShopBuildingMenu.PurchaseHaulCarSlot(currentCar).Forget();

    /// <summary>Shows the price of the car's next slots on a button. Hides the button if the car can't be upgraded further.</summary>
    protected void FillUpgradeButton(CostButtonUI upgradeButton)
    {
        var next = currentCar.HasUpgrade ? currentCar.GetNextUpgrade() : null;
        upgradeButton.Object.SetActive(next is not null);
        if (next is null)
            return;

        upgradeButton.FillCheckCostButton(PurchaseHaulCarSlotdeCar,
            $"+{next.slot - currentCar.slots} {StringTables.Get(TextTables.HaulShop, "space")}", next.cost);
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
                _ => haulShopBuildingMenu.SelectBoughtCar(currentCar).Forget(), label: StringTables.Get(TextTables.HaulShop, "buy"));
            return;
        }

        buyCostButton.FillCheckCostButton(PurchaseHaulCar, StringTables.Get(TextTables.HaulShop, "buy"), price);
    }
}
