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
        var car = playerHaulShopScriptable.Value.Data.GetCarSelected();
        var settings = car?.settingsCarData;
        var nextUpgrade = car?.GetNextUpgrade();
        if (car is null || settings is null || nextUpgrade is null)
        {
            Close();
            return;
        }

        carName.Content = settings.CarName;
        var slotsAfterAllUpgrades = settings.maxSlots + HaulShopExtensions.ExtraSlotsFromCarDealerBuilding;
        maximumSlots.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Haul, TOTAL_SLOTS_LOCALITATION_KEY), slotsAfterAllUpgrades);

        currentLevel.Content = FormatLevel(car.GetLevelCar());
        nextLevel.Content = FormatLevel(car.GetNextLevelCar());
        currentSlots.Content = FormatSlots(car.slots);
        nextSlots.Content = FormatSlots(nextUpgrade.slot);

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

        var slotsAfterUpgrade = nextUpgrade.slot;
        var addedSlots = slotsAfterUpgrade - car.slots;
        var label = $"+{addedSlots} {StringTables.Get(TextTables.HaulShop, "space")}";
        button.FillCheckCostButton(onBuy, label, nextUpgrade.cost);
    }

    internal static string FormatLevel(int? level) => TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, LEVEL_AMOUNT_LOCALITATION_KEY), level);

    /// <summary>Returns the number of a car's slots as text, including the slots that the car dealer's building adds.</summary>
    internal static string FormatSlots(int slots)
    {
        var totalSlots = slots + HaulShopExtensions.ExtraSlotsFromCarDealerBuilding;
        return $"{StringTables.Get(TextTables.HaulShop, SLOTS_LOCALITATION_KEY)} {totalSlots:00}";
    }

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
        var popup = root.Add<HaulCarUpgradePopup>();
        var page = root.AddDialog(new(TextTables.Haul, "more_room"), popup.BuildContent, width: 460, popup.Close).ConvertToPage(PageName);
        page.onEnterPage.Add(popup.FillView);
        return page;
    }

    void BuildContent(SceneObject panel)
    {
        carName = panel.AddEmptyText(Theme.Heading with { Align = TextAlign.Centre });
        haulCar3dRenderer = HaulCar3DUI.Build(panel.AddSunkenPanel(height: 210), size: 370);
        panel.AddRow(BuildLevels, Theme.SpacingL, name: "steps").AlignChildren(Anchor.Centre);
        maximumSlots = panel.AddEmptyText(Theme.Note with { FontSize = 15, Align = TextAlign.Centre });

        // ignores taps just after the popup has opened, because such a tap was probably meant for an item on the page below
        upgradeButton = panel.AddCostButton(label: "", name: "buy");
        upgradeButton.buttonUI.AddAccidentalTapGuard();
    }

    /// <summary>Builds the car's current level and the next one, with an arrow between them.</summary>
    void BuildLevels(SceneObject row)
    {
        (currentLevel, currentSlots) = AddLevelColumn(row, Theme.MutedBrown);
        var arrow = row.AddIcon("open", 28);
        arrow.Object.LocalEulerAngles = new(0, 0, 90);
        (nextLevel, nextSlots) = AddLevelColumn(row, Theme.GreenBottom);
    }

    static (Text Level, Text Slots) AddLevelColumn(SceneObject row, Colour colour)
    {
        var column = row.AddColumn(spacing: 2).SetSize(150);
        var level = column.AddEmptyText(Theme.Label with { Align = TextAlign.Centre });
        var slots = column.AddEmptyText(Theme.Heading with { Align = TextAlign.Centre, Colour = colour });
        return (level, slots);
    }
}
