using static Vantor.CityPanelFactory;

namespace Vantor;

public partial class CityBuildingParkingSpotMenuView
{
    static readonly BoxStyle emptySlotStyle =
        new() { FillColour = Colour.FromHex("FFFFFF2E"), CornerRadius = 34, BorderWidth = 4, BorderColour = Colour.FromHex("FFFFFFC0") };

    UIPage page = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("parking spot").FillParent();
        return root.Add<CityBuildingParkingSpotMenuView>(view => view.BuildIn(root)).page;
    }

    void BuildIn(SceneObject root)
    {
        var unlocked = root.AddChild("own spot").FillParent();
        BuildingMenuPartFactory.AddInvisibleCloseButton(unlocked, Close);
        BuildSigns(unlocked);
        var dragLayer = root.AddChild("dragged").FillParent();
        inventory = NewInventory.Build(unlocked, dragLayer, sorterItemsSettings);
        inventory.hidesRejectedItems = true;
        inventory.uiItemList.emptySlotText!.Get<Text>()!.Localize(GetCityText("parking_empty"));
        inventoryTransition = inventory.Object.AddFadeTransition();
        slotDropItem = BuildSlot(unlocked, dragLayer);
        unlockedArrows = unlocked.AddPreviousNextArrows(OnClickArrow);
        var back = unlocked.AddActionButton(ButtonStyle.Dark, "", Close, name: "return to city");
        back.textButton!.Localize(GetCityText("trash_back"));
        back.Rect.PlaceAtAnchor(new(0, 1), new(200, Theme.ButtonHeight), new(Theme.SpacingXL, -96));
        back.Object.Add<BackButtonUI>(backButton => backButton.button = back.button);
        unlockedTransition = unlocked.AddFadeTransition();

        var locked = root.AddChild("spot for sale").FillParent();
        lockedTransition = locked.AddSidePanelWithTransition(BuildPurchaseContent, Close);
        GetPanelTitleLabel(locked).Localize(GetCityText("parking_title"));
        lockedArrows = locked.Find("window")!.AddPreviousNextArrows(OnClickArrow, BuildingMenuPartFactory.SidePanelWidth + Theme.SpacingL);
        page = root.Add<UIPage>();
        page.onEnterPage.Add(() => Fill().Forget());
        page.onExitPage.Add(Exit);
    }

    void BuildSigns(SceneObject parent)
    {
        addVehicleText = parent.AddTopLabel(GetCityText("parking_add"), "hint").Object.Parent!;
        nameItemText = parent.AddTopLabel(name: "name");
        nameItemTransition = nameItemText.Object.Parent!.AddScaleAndFadeTransition();
        var vehicleWorth = parent.AddAmountPill("net_worth", "", 150, name: "worth");
        vehicleWorth.Object.Parent!.PinAt(Anchor.Top, size: new(150, 38), offset: new(312, -104));
        nwValue = vehicleWorth.Object.Add<UpdatableValue>(value => value.valueText = vehicleWorth);
        var totalWorth = vehicleWorth.Object.Parent!.AddAmountPill("net_worth", "", 210, name: "worth of all");
        totalWorth.Object.Parent!.PinAt(Anchor.Right, size: new(210, 38), offset: new(210 + Theme.SpacingL, 0));
        var total = totalWorth.Object.Add<UpdatableValue>(value =>
            (value.valueText, value.prefix) = (totalWorth, $"{GetCityText("parking_total").GetText()} "));
        totalNetworth = totalWorth.Object.Add<ParkingSpotNetworthStoredComponent>(component => component.updatableValue = total);
        nwTransition = vehicleWorth.Object.Parent!.AddScaleAndFadeTransition();
    }

    /// <summary>
    /// Creates the slot into which the player drags a vehicle. The vehicle's card in the slot is invisible, because the city shows the vehicle itself.
    /// </summary>
    SlotDropItem BuildSlot(SceneObject parent, SceneObject dragLayer)
    {
        var slotObject = parent.AddChild("place").PinAt(new(0.5f, unlockedCameraOffset.Y), size: new(330, 190));
        slotObject.Add<CachedUiLayer>();
        var frame = slotObject.Add<BoxGraphic>(static shape => shape.Style = emptySlotStyle);
        var plus = slotObject.AddIcon("plus", 54);
        plus.PinAt(Anchor.Centre, size: new(54));
        var vehicleCard = slotObject.AddChild("held").FillParent();
        vehicleCard.Add<CanvasGroup>(static group =>
        {
            group.Alpha = 0;
            group.CatchesTouches = false;
        });
        var highlight = slotObject.AddChild("light").FillParent(-6);
        highlight.AddBackground(Theme.SelectionFrame with { CornerRadius = emptySlotStyle.CornerRadius + 6 });
        highlight.SetActive(false);
        var remove = slotObject.AddButton(ButtonStyle.Secondary, GetCityText("parking_take_back").GetText(), height: Theme.MinTouchSize, name: "take back");
        remove.PinAt(Anchor.Bottom, size: new(200, Theme.MinTouchSize), offset: new(0, -Theme.SpacingXL));
        var removeTransition = remove.Object.Add<ScaleTransition>(static transition => transition.movementTime = 0.2f);
        removeTransition.SetState(false);
        var button = slotObject.Add<Button>();
        return slotObject.Add<SlotDropItem>(slot =>
        {
            slot.dropParent = vehicleCard;
            slot.thisImage = frame;
            slot.button = button;
            slot.hideImagesWhenOccupied = [plus, frame];
            slot.dropHighlight = highlight;
            slot.buttonRemoveItem = remove;
            slot.removeItemButton = removeTransition;
            slot.SetDraggableItemPrefab(ItemListFactory.DraggableCellTemplate, null, dragLayer, inventory.uiItemList.optionalItemScrollView);
            slot.onClick.Add(inventory.OpenOrHighlight);
        });
    }

    void BuildPurchaseContent(SceneObject panel)
    {
        spotPicture = panel.AddBuildingPicture();
        panel.AddText(GetCityText("parking_text"), Theme.Message);
        purchaseControls = LandPurchaseControls.Build(panel, OnConfirmBuyParkingSpot);
    }
}
