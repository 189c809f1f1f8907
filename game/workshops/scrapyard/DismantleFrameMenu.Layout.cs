namespace Vantor;

partial class DismantleFrameMenu
{
    const float ClockWidth = 232, ButtonWidth = 206;
    static readonly Vector2 slotSize = new(196, 188);

    public static DismantleFrameMenu Build(SceneObject page, ScrapYard yard, DismantleBuildingMenu building)
    {
        var home = page.Child("crane").Filling();
        return home.Add<DismantleFrameMenu>(menu =>
        {
            menu.yard = yard;
            menu.building = building;
            menu.BuildPanel(home);
            menu.storedContent = home.Row(null, Theme.Room, name: "parts").Centred();
            menu.storedContent.Pinned(new(0.5f, 0), new(820, DismantleItemStoredComponent.Size.Y), new(0, Theme.Wide));
            menu.storedContent.Get<RowGroup>()!.Alignment = new(0.5f);
            menu.slotContent = home.Child("empty").Filling();
            var dragged = home.Child("dragged").Filling();
            menu.inventory = NewInventory.Build(menu.slotContent, dragged, frames, new(Texts.Dismantle, "no_frames"), ItemInfos.FrameDismantleCells);
            menu.BuildSlot(dragged);
            dragged.SetAsLastSibling();
            menu.itemTopHud = home.Storage();
            // the counter is at the left, because materials from the presses may still be flying in at the centre
            menu.itemTopHud.Object.Pinned(new(0, 1), new(168, 38), new(Theme.Wide, -RoomHead.Top - RoomHead.Height - Theme.Room));
            menu.feedbackCurtain = BuildCurtain(page);
            ItemToSlotByClick.Build(menu.slotContent, menu.inventory, menu.GetEmptySlot);
        });
    }

    /// <summary>Builds a curtain of two shutters, which meet in the middle.</summary>
    static CurtainTransition BuildCurtain(SceneObject page)
    {
        const int slats = 9;
        var cover = page.Child("curtain").Filling();
        var curtain = cover.Add<CurtainTransition>(curtain =>
        {
            curtain.movementTime = timeMoveCurtain;
            curtain.parts = [new(Shutter("left", 0), new(-0.55f, 0)), new(Shutter("right", 0.5f), new(0.55f, 0))];
        });
        curtain.SetState(false);
        return curtain;

        SceneObject Shutter(string name, float from)
        {
            var shutter = cover.Child(name);
            shutter.Add<Layer>();
            for (var index = 0; index < slats; index++)
            {
                var slat = shutter.Child("slat").Filling();
                (slat.Rect!.AnchorMin, slat.Rect.AnchorMax) = (new(from + 0.5f * index / slats, 0), new(from + 0.5f * (index + 1) / slats, 1));
                slat.Add<Shape>(static shape => shape.Style = Theme.Slat);
            }
            return shutter;
        }
    }

    void BuildSlot(SceneObject dragged)
    {
        mainSlotDropFrame = slotContent.ItemSlot(dragged, inventory.uiItemList.optionalItemScrollView);
        mainSlotDropFrame.Object.Pinned(new(0.5f), slotSize, new(0, 34));
        ((Shape)mainSlotDropFrame.thisImage!).Style = Theme.SlotOver;
        mainSlotDropFrame.hideImagesWhenOccupied.OfType<Image>().First().Picture = Icons.Get("plus");
        mainSlotDropFrame.InitializeSlot(SlotNumber, ValidateSlotCondition, canDragBack: false);
        mainSlotDropFrame.onClick.Add(inventory.Offer);
    }

    void BuildPanel(SceneObject home)
    {
        mainPanel = home.Child("work").Pinned(new(1, 1), new(ClockWidth, 192), new(-Theme.Wide, -DismantleBuildingMenu.TabsTop - Theme.Finger - Theme.Room));
        var clock = mainPanel.Child("clock").Pinned(new(0.5f, 1), new(ClockWidth, 64), default);
        clock.Add<Shape>(static shape => shape.Style = Theme.Tip);
        itemName = clock.Text("", Theme.OnGlass with { Size = 15, MinSize = 10 });
        itemName.Object.Pinned(new(0.5f, 1), new(ClockWidth - Theme.Far, 22), new(0, -5));
        runningTimer = clock.Timer(150, onGlass: true, hasRing: true);
        runningTimer.Object.Pinned(new(0.5f, 0), new(150, 34), new(0, 3));
        completedContent = clock.Text(new LocalizedText(Texts.Dismantle, "all_parts_off"), Theme.OnGlass with { Size = 15 }).Object.Pinned(new(0.5f, 0), new(ClockWidth - Theme.Room, 30), new(0, 4));
        hcHurryUpButton = mainPanel.CostButton("", width: ButtonWidth, name: "hurry up");
        hcHurryUpButton.Object.Pinned(new(0.5f, 0), new(ButtonWidth, 56), new(0, 60));
        adHurryUpButton = mainPanel.AdButton("", AdLocations.HurryCrane, ButtonWidth);
        adHurryUpButton.Object.Pinned(new(0.5f, 0), new(ButtonWidth, 52), new(0, 2));
    }
}
