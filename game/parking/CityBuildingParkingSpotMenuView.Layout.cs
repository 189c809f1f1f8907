using static Vantor.CityPanels;

namespace Vantor;

public partial class CityBuildingParkingSpotMenuView
{
    static readonly BoxStyle free = new() { Fill = Colour.FromHex("FFFFFF2E"), Radius = 34, Border = 4, BorderColour = Colour.FromHex("FFFFFFC0") };

    UIPage page = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("parking spot").FillParent();
        return home.Add<CityBuildingParkingSpotMenuView>(view => view.BuildIn(home)).page;
    }

    void BuildIn(SceneObject home)
    {
        var unlocked = home.Child("own spot").FillParent();
        BuildingMenuParts.CloseOnCityTap(unlocked, Close);
        BuildSigns(unlocked);
        var dragLayer = home.Child("dragged").FillParent();
        inventory = NewInventory.Build(unlocked, dragLayer, sorterItemsSettings);
        inventory.hidesRejected = true;
        inventory.uiItemList.emptySlotText!.Get<Text>()!.Localized(CityText("parking_empty"));
        inventoryTransition = inventory.Object.AddFadeTransition();
        slotDropItem = BuildSlot(unlocked, dragLayer);
        unlockedArrows = unlocked.PreviousNextArrows(OnClickArrow);
        var back = unlocked.ActionButton(ButtonStyle.Dark, "", Close, name: "return to city");
        back.textButton!.Localized(CityText("trash_back"));
        back.Rect.PlaceAt(new(0, 1), new(200, Theme.ButtonHeight), new(Theme.SpacingXL, -96));
        back.Object.Add<BackButtonUI>(one => one.button = back.button);
        unlockedTransition = unlocked.AddFadeTransition();

        var locked = home.Child("spot for sale").FillParent();
        lockedTransition = locked.SidePanel(LockedContent, Close);
        FindTitle(locked).Localized(CityText("parking_title"));
        lockedArrows = locked.Find("window")!.PreviousNextArrows(OnClickArrow, BuildingMenuParts.SidePanelWidth + Theme.SpacingL);
        page = home.Add<UIPage>();
        page.onEnterPage.Add(() => Fill().Forget());
        page.onExitPage.Add(Exit);
    }

    void BuildSigns(SceneObject home)
    {
        addVehicleText = home.TopLabel(CityText("parking_add"), "hint").Object.Parent!;
        nameItemText = home.TopLabel(name: "name");
        nameItemTransition = nameItemText.Object.Parent!.AddPopTransition();
        var vehicleWorth = home.Pill("net_worth", "", 150, name: "worth");
        vehicleWorth.Object.Parent!.PinAt(new(0.5f, 1), new(150, 38), new(312, -104));
        nwValue = vehicleWorth.Object.Add<UpdatableValue>(value => value.valueText = vehicleWorth);
        var totalWorth = vehicleWorth.Object.Parent!.Pill("net_worth", "", 210, name: "worth of all");
        totalWorth.Object.Parent!.PinAt(new(1, 0.5f), new(210, 38), new(210 + Theme.SpacingL, 0));
        var total = totalWorth.Object.Add<UpdatableValue>(value => (value.valueText, value.prefix) = (totalWorth, $"{CityText("parking_total").Get()} "));
        totalNetworth = totalWorth.Object.Add<ParkingSpotNetworthStoredComponent>(component => component.updatableValue = total);
        nwTransition = vehicleWorth.Object.Parent!.AddPopTransition();
    }

    /// <summary>
    /// Creates the slot into which the player drags a vehicle. The vehicle's card in the slot is invisible, because the city shows the vehicle itself.
    /// </summary>
    SlotDropItem BuildSlot(SceneObject home, SceneObject dragLayer)
    {
        var place = home.Child("place").PinAt(new(0.5f, unlockedCameraOffset.Y), new(330, 190));
        place.Add<TextureLayer>();
        var ground = place.Add<BoxGraphic>(static shape => shape.Style = free);
        var plus = place.Icon("plus", 54);
        plus.Object.PinAt(new(0.5f), new(54));
        var held = place.Child("held").FillParent();
        held.Add<CanvasGroup>(static group =>
        {
            group.Alpha = 0;
            group.CatchesTouches = false;
        });
        var highlight = place.Child("light").FillParent(-6);
        highlight.AddBackground(Theme.SelectionFrame with { Radius = free.Radius + 6 });
        highlight.SetActive(false);
        var remove = place.Button(ButtonStyle.Secondary, CityText("parking_take_back").Get(), height: Theme.MinTouchSize, name: "take back");
        remove.Object.PinAt(new(0.5f, 0), new(200, Theme.MinTouchSize), new(0, -Theme.SpacingXL));
        var removeTransition = remove.Object.Add<ScaleTransition>(static transition => transition.movementTime = 0.2f);
        removeTransition.SetState(false);
        var button = place.Add<Button>();
        return place.Add<SlotDropItem>(slot =>
        {
            slot.dropParent = held;
            slot.thisImage = ground;
            slot.button = button;
            slot.hideImagesWhenOccupied = [plus, ground];
            slot.detectedLight = highlight;
            slot.buttonRemoveItem = remove;
            slot.removeItemButton = removeTransition;
            slot.SetDraggableItemPrefab(ItemListFactory.DraggableCell, null, dragLayer, inventory.uiItemList.optionalItemScrollView);
            slot.onClick.Add(inventory.PointOut);
        });
    }

    void LockedContent(SceneObject panel)
    {
        picture = panel.BuildingPicture();
        panel.Text(CityText("parking_text"), Theme.Message);
        price = LandPurchaseControls.Build(panel, OnConfirmBuyParkingSpot);
    }
}
