using static Vantor.CityPanelFactory;

namespace Vantor;

public partial class CityBuildingParkingSpotMenuView
{
    const float WorthLabelHeight = 38;

    static readonly BoxStyle emptySlotStyle =
        new() { FillColour = Colour.FromHex("FFFFFF2E"), CornerRadius = 34, BorderWidth = 4, BorderColour = Colour.FromHex("FFFFFFC0") };

    UIPage page = null!;

    /// <summary>Sets the opacity of <see cref="slotDropItem"/>.</summary>
    CanvasGroup slotGroup = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("parking spot").FillParent();
        var view = root.Add<CityBuildingParkingSpotMenuView>(view => view.BuildContent(root));
        return view.page;
    }

    void BuildContent(SceneObject root)
    {
        BuildUnlockedContent(root);
        BuildPurchasePanel(root);
        page = root.Add<UIPage>();
        page.onEnterPage.Add(() => Fill().Forget());
        page.onExitPage.Add(Exit);
    }

    /// <summary>Creates what the player sees at an own parking spot or at one in a visited city.</summary>
    void BuildUnlockedContent(SceneObject root)
    {
        var unlocked = root.AddChild("own spot").FillParent();
        BuildingMenuPartFactory.AddInvisibleCloseButton(unlocked, Close);
        BuildTopLabels(unlocked);
        BuildWorthLabels(unlocked);

        // a vehicle's card is moved to this layer while the player drags it, so that it lies in front of everything else
        var dragLayer = root.AddChild("dragged").FillParent();
        BuildInventory(unlocked, dragLayer);
        slotDropItem = BuildSlot(unlocked, dragLayer);

        unlockedArrows = unlocked.AddPreviousNextArrows(OnClickArrow);
        BuildBackButton(unlocked);
        unlockedTransition = unlocked.AddFadeTransition();
    }

    /// <summary>Creates the list of the player's vehicles. It contains only those that fit on the parking spot.</summary>
    void BuildInventory(SceneObject parent, SceneObject dragLayer)
    {
        inventory = NewInventory.Build(parent, dragLayer, sorterItemsSettings);
        inventory.hidesRejectedItems = true;
        inventory.uiItemList.emptySlotText!.Get<Text>()!.Localize(GetCityText("parking_empty"));
        inventoryTransition = inventory.Object.AddFadeTransition();
    }

    /// <summary>Creates two labels at the same place: the hint to park a vehicle, and the name of the parked one. At most one of them is visible.</summary>
    void BuildTopLabels(SceneObject parent)
    {
        (addVehicleText, _) = parent.AddTopLabel(GetCityText("parking_add"), "hint");
        (var nameLabel, nameItemText) = parent.AddTopLabel(name: "name");
        nameItemTransition = nameLabel.AddScaleAndFadeTransition();
    }

    /// <summary>Creates the net worth of the parked vehicle and, to the right of it, that of all parked vehicles. They appear and disappear together.</summary>
    void BuildWorthLabels(SceneObject parent)
    {
        const float width = 150;
        var besideVehicleName = new Vector2(312, -104);
        var (label, text) = parent.AddAmountPill("net_worth", width, name: "worth");
        label.PinAt(Anchor.Top, size: new(width, WorthLabelHeight), offset: besideVehicleName);
        nwValue = text.Object.Add<UpdatableValue>(value => value.valueText = text);

        // the total is a part of this label, so that one transition shows both
        BuildTotalWorthLabel(label);
        nwTransition = label.AddScaleAndFadeTransition();
    }

    /// <summary>Creates the net worth of all parked vehicles, to the right of the label for this vehicle.</summary>
    void BuildTotalWorthLabel(SceneObject vehicleLabel)
    {
        const float width = 210;
        var (label, text) = vehicleLabel.AddAmountPill("net_worth", width, name: "worth of all");
        label.PinAt(Anchor.Right, size: new(width, WorthLabelHeight), offset: new(width + Theme.SpacingL, 0));
        var total = text.Object.Add<UpdatableValue>(value =>
        {
            value.valueText = text;
            value.prefix = $"{GetCityText("parking_total").GetText()} ";
        });
        totalNetworth = text.Object.Add<ParkingSpotNetworthStoredComponent>(component => component.updatableValue = total);
    }

    /// <summary>
    /// Creates the slot into which the player drags a vehicle. The vehicle's card in the slot is invisible, because the city shows the vehicle itself.
    /// </summary>
    SlotDropItem BuildSlot(SceneObject parent, SceneObject dragLayer)
    {
        // the camera shows the parking spot at the same place of the screen
        var slotObject = parent.AddChild("place").PinAt(new(0.5f, unlockedCameraOffset.Y), size: new(330, 190));
        slotObject.Add<CachedUiLayer>();
        slotGroup = slotObject.Add<CanvasGroup>();
        var emptySlot = slotObject.Add<BoxGraphic>(static shape => shape.Style = emptySlotStyle);
        var plus = slotObject.AddIcon("plus", 54);
        plus.PinAt(Anchor.Centre, size: new(54));

        var vehicleCard = slotObject.AddChild("held").FillParent();
        vehicleCard.Add<CanvasGroup>(static group =>
        {
            group.Alpha = 0;
            group.CatchesTouches = false;
        });

        var dropHighlight = AddDropHighlight(slotObject);
        var removeButton = BuildRemoveButton(slotObject);
        var removeButtonTransition = removeButton.Object.Add<ScaleTransition>(static transition => transition.movementTime = 0.2f);
        removeButtonTransition.SetState(false);

        var slotButton = slotObject.Add<Button>();
        return slotObject.Add<SlotDropItem>(slot =>
        {
            slot.dropParent = vehicleCard;
            slot.thisImage = emptySlot;
            slot.button = slotButton;
            slot.hideImagesWhenOccupied = [plus, emptySlot];
            slot.dropHighlight = dropHighlight;
            slot.buttonRemoveItem = removeButton;
            slot.removeItemButton = removeButtonTransition;
            slot.SetDraggableItemPrefab(ItemListFactory.DraggableCellTemplate, null, dragLayer, inventory.uiItemList.optionalItemScrollView);
            slot.onClick.Add(inventory.OpenOrHighlight);
        });
    }

    /// <summary>Creates a frame around the slot, which appears while the player drags a vehicle over it.</summary>
    static SceneObject AddDropHighlight(SceneObject slot)
    {
        const float distanceFromSlot = 6;
        var frame = slot.AddChild("light").FillParent(-distanceFromSlot);
        frame.AddBackground(Theme.SelectionFrame with { CornerRadius = emptySlotStyle.CornerRadius + distanceFromSlot });
        frame.SetActive(false);
        return frame;
    }

    /// <summary>Creates the button below the slot that moves the parked vehicle back to the inventory.</summary>
    static Button BuildRemoveButton(SceneObject slot)
    {
        var label = GetCityText("parking_take_back").GetText();
        var button = slot.AddButton(ButtonStyle.Secondary, label, height: Theme.MinTouchSize, name: "take back");
        button.PinAt(Anchor.Bottom, size: new(200, Theme.MinTouchSize), offset: new(0, -Theme.SpacingXL));

        // vehicles are large in a tall window, and the button must be below them
        button.Object.Add<TallWindowShift>(static shift => shift.Way = new(0, -130));
        return button;
    }

    /// <summary>Creates the button in the upper left corner that returns to the city.</summary>
    static void BuildBackButton(SceneObject parent)
    {
        var back = parent.AddActionButton(ButtonStyle.Dark, "", Close, name: "return to city");
        back.textButton!.Localize(GetCityText("trash_back"));
        back.Rect.PlaceAtAnchor(new(0, 1), new(200, Theme.ButtonHeight), new(Theme.SpacingXL, -96));
        back.Object.Add<BackButtonUI>(backButton => backButton.button = back.button);
    }

    /// <summary>Creates the panel in which the player buys a parking spot.</summary>
    void BuildPurchasePanel(SceneObject root)
    {
        var locked = root.AddChild("spot for sale").FillParent();
        lockedTransition = locked.AddSidePanelWithTransition(BuildPurchaseContent, Close);
        GetPanelTitleLabel(locked).Localize(GetCityText("parking_title"));

        // the arrows that lead to the other parking spots are beside the panel, not behind it
        var window = locked.Find("window")!;
        lockedArrows = window.AddPreviousNextArrows(OnClickArrow, panelWidth: BuildingMenuPartFactory.SidePanelWidth + Theme.SpacingL);
    }

    void BuildPurchaseContent(SceneObject panel)
    {
        spotPicture = panel.AddBuildingPicture();
        panel.AddText(GetCityText("parking_text"), Theme.Message);
        purchaseControls = LandPurchaseControls.Build(panel, OnConfirmBuyParkingSpot);
    }
}
