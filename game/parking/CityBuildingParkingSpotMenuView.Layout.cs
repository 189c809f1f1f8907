using static Vantor.CityPanels;

namespace Vantor;

public partial class CityBuildingParkingSpotMenuView
{
    static readonly BoxStyle free = new() { Fill = Colour.FromHex("FFFFFF2E"), Radius = 34, Border = 4, BorderColour = Colour.FromHex("FFFFFFC0") };

    UIPage page = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("parking spot").Filling();
        return home.Add<CityBuildingParkingSpotMenuView>(view => view.BuildIn(home)).page;
    }

    void BuildIn(SceneObject home)
    {
        var unlocked = home.Child("own spot").Filling();
        MenuParts.CityAround(unlocked, Close);
        Signs(unlocked);
        var above = home.Child("dragged").Filling();
        inventory = NewInventory.Build(unlocked, above, sorterItemsSettings);
        inventory.hidesRejected = true;
        inventory.uiItemList.emptySlotText!.Get<Text>()!.Localized(CityText("parking_empty"));
        inventoryTransition = inventory.Object.Fading();
        slotDropItem = Slot(unlocked, above);
        unlockedArrows = unlocked.Arrows(OnClickArrow);
        var back = unlocked.ActionButton(Style.Dark, "", Close, name: "return to city");
        back.textButton!.Localized(CityText("trash_back"));
        back.Rect.At(new(0, 1), new(200, Theme.ButtonHeight), new(Theme.Far, -96));
        back.Object.Add<BackButtonUI>(one => one.button = back.button);
        unlockedTransition = unlocked.Fading();

        var locked = home.Child("spot for sale").Filling();
        lockedTransition = locked.SidePanel(LockedContent, Close);
        TitleOf(locked).Localized(CityText("parking_title"));
        lockedArrows = locked.Find("window")!.Arrows(OnClickArrow, MenuParts.SidePanelWidth + Theme.Wide);
        page = home.Add<UIPage>();
        page.onEnterPage.Add(() => Fill().Forget());
        page.onExitPage.Add(Exit);
    }

    void Signs(SceneObject home)
    {
        addVehicleText = home.TopSign(CityText("parking_add"), "hint").Object.Parent!;
        nameItemText = home.TopSign(name: "name");
        nameItemTransition = nameItemText.Object.Parent!.Appearing();
        var worth = home.Pill("net_worth", "", 150, name: "worth");
        worth.Object.Parent!.Pinned(new(0.5f, 1), new(150, 38), new(312, -104));
        nwValue = worth.Object.Add<UpdatableValue>(value => value.valueText = worth);
        var all = worth.Object.Parent!.Pill("net_worth", "", 210, name: "worth of all");
        all.Object.Parent!.Pinned(new(1, 0.5f), new(210, 38), new(210 + Theme.Wide, 0));
        var total = all.Object.Add<UpdatableValue>(value => (value.valueText, value.prefix) = (all, $"{CityText("parking_total").Get()} "));
        allWorth = all.Object.Add<ParkingSpotNetworthStoredComponent>(one => one.updatableValue = total);
        nwTransition = worth.Object.Parent!.Appearing();
    }

    /// <summary>Creates the drop slot for a vehicle. Its card is invisible, because the city shows the vehicle itself.</summary>
    SlotDropItem Slot(SceneObject home, SceneObject above)
    {
        var place = home.Child("place").Pinned(new(0.5f, unlockedCameraOffset.Y), new(330, 190));
        place.Add<Layer>();
        var ground = place.Add<Shape>(static shape => shape.Style = free);
        var plus = place.Icon("plus", 54);
        plus.Object.Pinned(new(0.5f), new(54));
        var held = place.Child("held").Filling();
        held.Add<CanvasGroup>(static group =>
        {
            group.Alpha = 0;
            group.BlocksRays = false;
        });
        var glow = place.Child("light").Filling(-6);
        glow.Painted(Theme.Chosen with { Radius = free.Radius + 6 });
        glow.SetActive(false);
        var remove = place.Button(Style.Quiet, CityText("parking_take_back").Get(), height: Theme.Finger, name: "take back");
        remove.Object.Pinned(new(0.5f, 0), new(200, Theme.Finger), new(0, -Theme.Far));
        var removeShown = remove.Object.Add<ScaleTransition>(static one => one.movementTime = 0.2f);
        removeShown.SetState(false);
        var button = place.Add<Button>();
        return place.Add<SlotDropItem>(one =>
        {
            one.dropParent = held;
            one.thisImage = ground;
            one.button = button;
            one.hideImagesWhenOccupied = [plus, ground];
            one.detectedLight = glow;
            one.buttonRemoveItem = remove;
            one.removeItemButton = removeShown;
            one.SetDraggableItemPrefab(ItemLists.DraggableCell, null, above, inventory.uiItemList.optionalItemScrollView);
            one.onClick.Add(inventory.Offer);
        });
    }

    void LockedContent(SceneObject body)
    {
        picture = body.BuildingPicture();
        body.Text(CityText("parking_text"), Theme.Message);
        price = LandPrice.Build(body, OnConfirmBuyParkingSpot);
    }
}
