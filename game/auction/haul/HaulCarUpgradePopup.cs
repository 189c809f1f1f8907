namespace Vantor.UI;

/// <summary>The popup that sells the next upgrade of the selected car. An upgrade adds slots.</summary>
public class HaulCarUpgradePopup : Component
{
    public const string PageName = "IN_POPUP_UPGRADE_CAR";

    const string TOTAL_SLOTS_LOCALITATION_KEY = "haul_popup_upgrade_total_slots",
        LEVEL_AMOUNT_LOCALITATION_KEY = "level_amount", SLOTS_LOCALITATION_KEY = "slots";

    public AddressableScriptableReference<RuntimePlayerHaulShopScriptable> playerHaulShopScriptable = new();
    public Text carName = null!, maximumSlots = null!, currentLevel = null!, nextLevel = null!, currentSlots = null!, nextSlots = null!;
    public HaulCar3DUI haulCar3dRenderer = null!;
    public CostButtonUI upgradeButton = null!;

    public void FillView()
    {
        if (playerHaulShopScriptable.Value.Data.GetCarSelected() is not { settingsCarData: { } settings } car || car.GetNextUpgrade() is not { } next)
        {
            Close();
            return;
        }

        carName.Content = settings.CarName;
        maximumSlots.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Haul, TOTAL_SLOTS_LOCALITATION_KEY),
            settings.maxSlots + HaulShopExtensions.ExtraSlotsFromCarDealerBuilding);
        currentLevel.Content = FormatLevel(car.GetLevelCar());
        nextLevel.Content = FormatLevel(car.GetNextLevelCar());
        currentSlots.Content = FormatSlots(car.slots);
        nextSlots.Content = FormatSlots(next.slot);
        FillUpgradeButton(upgradeButton, car, PurchaseHaulCarSlot);
        haulCar3dRenderer.LoadHaulCar3D(car.GetAddressCarHaul()).Forget();
    }

    /// <summary>Shows the price of a car's next upgrade on a button, or hides the button if the car has all upgrades.</summary>
    internal static void FillUpgradeButton(CostButtonUI button, CarData car, Action onBuy)
    {
        var nextUpgrade = car.GetNextUpgrade();
        button.Object.SetActive(nextUpgrade is not null);
        if (nextUpgrade is null)
            return;

        button.FillCheckCostButton(onBuy, $"+{nextUpgrade.slot - car.slots} {StringTables.Get(TextTables.HaulShop, "space")}", nextUpgrade.cost);
    }

    internal static string FormatLevel(int? level) => TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, LEVEL_AMOUNT_LOCALITATION_KEY), level);

    internal static string FormatSlots(int slots) =>
        $"{StringTables.Get(TextTables.HaulShop, SLOTS_LOCALITATION_KEY)} {slots + HaulShopExtensions.ExtraSlotsFromCarDealerBuilding:00}";

    public void PurchaseHaulCarSlot()
    {
        Send(new TriggerHaulUpgradeCar());
        Close();
    }

    public void Close()
    {
        haulCar3dRenderer.ReleaseItem3D();
        Send(new TriggerClosePopup());
    }

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("car_upgrade").FillParent();
        return root.Add<HaulCarUpgradePopup>(popup =>
        {
            var page = root.AddDialog(new(TextTables.Haul, "more_room"), panel =>
            {
                popup.carName = panel.AddEmptyText(Theme.Heading with { Align = TextAlign.Centre });
                popup.haulCar3dRenderer = HaulCar3DUI.Build(panel.AddSunkenPanel(height: 210), 370);
                panel.AddRow(row =>
                {
                    (popup.currentLevel, popup.currentSlots) = AddLevelColumn(row, Theme.MutedBrown);
                    row.AddIcon("open", 28).Object.LocalEulerAngles = new(0, 0, 90);
                    (popup.nextLevel, popup.nextSlots) = AddLevelColumn(row, Theme.GreenBottom);
                }, Theme.SpacingL, name: "steps").AlignChildren(Anchor.Centre);
                popup.maximumSlots = panel.AddEmptyText(Theme.Note with { FontSize = 15, Align = TextAlign.Centre });
                popup.upgradeButton = panel.AddCostButton("", name: "buy");

                // ignores taps just after the popup has opened, because such a tap was probably meant for an item on the page below
                popup.upgradeButton.buttonUI.AddAccidentalTapGuard();
            }, width: 460, popup.Close).ConvertToPage(PageName);
            page.onEnterPage.Add(popup.FillView);
        }).Object.Get<UIPage>()!;
    }

    static (Text Level, Text Slots) AddLevelColumn(SceneObject row, Colour colour)
    {
        Text level = null!, slots = null!;
        row.AddColumn(column =>
        {
            level = column.AddEmptyText(Theme.Label with { Align = TextAlign.Centre });
            slots = column.AddEmptyText(Theme.Heading with { Align = TextAlign.Centre, Colour = colour });
        }, 2).SetSize(150);
        return (level, slots);
    }
}
