using Vantor.StateMachine;

namespace Vantor;

/// <summary>Base class for the parts of the haul shop's page. Each is shown for cars in a certain state, such as cars that can be bought.</summary>
public abstract class HaulShopStateBase : Component, IState
{
    /// <summary>Shows the car's name and slots. All parts of the page share it.</summary>
    public UICarCell uiCarCell = null!;
    public HaulShopBuildingMenu haulShopBuildingMenu { get; private set; } = null!;

    /// <summary>Always true: when the player scrolls to another car in the same state, this part of the page must be filled again.</summary>
    public bool CanTransitionTheSameState
    {
        get => true;
        set { }
    }

    protected PlayerHaulShopData haulShopData => haulShopBuildingMenu.haulShopData;

    /// <summary>The car that is shown now.</summary>
    protected CarData currentCar => haulShopBuildingMenu.CurrentCar;

    /// <summary>True if the player's level is high enough to buy the car that is shown.</summary>
    protected bool MeetsCarRequirements => currentCar.settingsCarData!.CheckRequeriments(haulShopBuildingMenu.PlayerStatus);

    public void Initialize(HaulShopBuildingMenu menu) => haulShopBuildingMenu = menu;

    /// <summary>Shows this part of the page and fills it with the current car.</summary>
    public virtual void Enter()
    {
        Object.SetActive(true);
        uiCarCell.Fill(currentCar);
    }

    public virtual void Exit() => Object.SetActive(false);

    /// <summary>Returns whether this part of the page belongs to the car that is shown.</summary>
    public abstract bool CheckIsValidState();

    public void PurchaseHaulCar() => haulShopBuildingMenu.PurchaseHaulCar(currentCar).Forget();

    /// <summary>Selects the car that is shown for the next hauls.</summary>
    public void SetDefaultHaulCar() => haulShopBuildingMenu.SetDefaultHaulCar(currentCar).Forget();

    /// <summary>Buys the next upgrade of the car that is shown.</summary>
    public void PurchaseHaulCarSlotdeCar() => haulShopBuildingMenu.PurchaseHaulCarSlot(currentCar).Forget();

    /// <summary>Buys the next upgrade of the car that is shown.</summary>
    void BuyUpgrade() => PurchaseHaulCarSlotdeCar();

    /// <summary>Shows the price of the car's next slots on a button. Hides the button if the car can't be upgraded further.</summary>
    protected void FillUpgradeButton(CostButtonUI upgradeButton)
    {
        var hasUpgrade = currentCar.HasUpgrade;
        upgradeButton.Object.SetActive(hasUpgrade);
        if (!hasUpgrade)
            return;

        var upgrade = currentCar.GetNextUpgrade()!;
        var addedSlots = upgrade.slot - currentCar.slots;
        var label = $"+{addedSlots} {StringTables.Get(TextTables.HaulShop, "space")}";
        upgradeButton.FillCheckCostButton(BuyUpgrade, label, upgrade.cost);
    }

    /// <summary>Shows the car's price on one of two buttons, and hides the other button.</summary>
    /// <param name="buyCostButton">The button for cars that cost coins.</param>
    /// <param name="realMoneyButton">The button for cars that cost real money.</param>
    protected void FillBuyCarButton(CostButtonUI buyCostButton, IAPButton realMoneyButton)
    {
        var price = currentCar.settingsCarData!.unlockCost;
        var isForRealMoney = price is { currencyType: EnumType.REAL_MONEY };
        buyCostButton.Object.SetActive(!isForRealMoney);
        realMoneyButton.Object.SetActive(isForRealMoney);

        var label = StringTables.Get(TextTables.HaulShop, "buy");
        if (!isForRealMoney)
        {
            buyCostButton.FillCheckCostButton(PurchaseHaulCar, label, price);
            return;
        }

        // the server gives the car to the player when it is paid, so the callback only selects the car
        var productId = price!.currencySubType!;
        realMoneyButton.FillIAPButton(productId,
            onBuySuccessCallback: _ => haulShopBuildingMenu.SelectBoughtCar(currentCar).Forget(), label: label);
    }
}
