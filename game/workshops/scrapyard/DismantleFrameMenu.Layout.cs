namespace Vantor;

partial class DismantleFrameMenu
{
    const float ClockWidth = 232, ButtonWidth = 206;
    static readonly Vector2 slotSize = new(196, 188);

    public static DismantleFrameMenu Build(SceneObject page, ScrapyardRoom yard, DismantleBuildingMenu building)
    {
        var home = page.Child("crane").FillParent();
        return home.Add<DismantleFrameMenu>(menu =>
        {
            menu.yard = yard;
            menu.building = building;
            menu.BuildPanel(home);
            menu.storedContent = home.Row(null, Theme.SpacingM, name: "parts").CentreChildren();
            menu.storedContent.PinAt(new(0.5f, 0), new(820, DismantleItemStoredComponent.Size.Y), new(0, Theme.SpacingL));
            menu.storedContent.Get<RowLayout>()!.Alignment = new(0.5f);
            menu.slotContent = home.Child("empty").FillParent();
            var dragged = home.Child("dragged").FillParent();
            menu.inventory = NewInventory.Build(menu.slotContent, dragged, frames, new(Texts.Dismantle, "no_frames"), ItemInfoTemplates.FrameDismantleCells);
            menu.BuildSlot(dragged);
            dragged.SetAsLastSibling();
            menu.itemTopHud = home.Storage();
            // the counter is at the left, because materials from the presses may still be flying in at the centre
            menu.itemTopHud.Object.PinAt(new(0, 1), new(168, 38), new(Theme.SpacingL, -RoomHeader.Top - RoomHeader.Height - Theme.SpacingM));
            menu.feedbackCurtain = BuildCurtain(page);
            ItemToSlotByClick.Build(menu.slotContent, menu.inventory, menu.GetEmptySlot);
        });
    }

    /// <summary>Builds a curtain of two shutters, which meet in the middle.</summary>
    static CurtainTransition BuildCurtain(SceneObject page)
    {
        const int slats = 9;
        var cover = page.Child("curtain").FillParent();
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
            shutter.Add<TextureLayer>();
            for (var index = 0; index < slats; index++)
            {
                var slat = shutter.Child("slat").FillParent();
                (slat.Rect!.AnchorMin, slat.Rect.AnchorMax) = (new(from + 0.5f * index / slats, 0), new(from + 0.5f * (index + 1) / slats, 1));
                slat.Add<BoxGraphic>(static shape => shape.Style = Theme.Slat);
            }
            return shutter;
        }
    }

    void BuildSlot(SceneObject dragged)
    {
        mainSlotDropFrame = slotContent.ItemSlot(dragged, inventory.uiItemList.optionalItemScrollView);
        mainSlotDropFrame.Object.PinAt(new(0.5f), slotSize, new(0, 34));
        ((BoxGraphic)mainSlotDropFrame.thisImage!).Style = Theme.SlotOver;
        mainSlotDropFrame.hideImagesWhenOccupied.OfType<Image>().First().Picture = Icons.Get("plus");
        mainSlotDropFrame.InitializeSlot(SlotNumber, ValidateSlotCondition, canDragBack: false);
        mainSlotDropFrame.onClick.Add(inventory.PointOut);
    }

    void BuildPanel(SceneObject home)
    {
        mainPanel = home.Child("work").PinAt(new(1, 1), new(ClockWidth, 192),
            new(-Theme.SpacingL, -DismantleBuildingMenu.TabsTop - Theme.MinTouchSize - Theme.SpacingM));
        var clock = mainPanel.Child("clock").PinAt(new(0.5f, 1), new(ClockWidth, 64), default);
        clock.Add<BoxGraphic>(static shape => shape.Style = Theme.Tip);
        itemName = clock.Text("", Theme.TextOnGlass with { Size = 15, MinSize = 10 });
        itemName.Object.PinAt(new(0.5f, 1), new(ClockWidth - Theme.SpacingXL, 22), new(0, -5));
        runningTimer = clock.Timer(150, isOnDarkBackground: true, hasRing: true);
        runningTimer.Object.PinAt(new(0.5f, 0), new(150, 34), new(0, 3));
        completedContent = clock.Text(new LocalizedText(Texts.Dismantle, "all_parts_off"), Theme.TextOnGlass with { Size = 15 }).Object
            .PinAt(new(0.5f, 0), new(ClockWidth - Theme.SpacingM, 30), new(0, 4));
        hcHurryUpButton = mainPanel.CostButton("", width: ButtonWidth, name: "hurry up");
        hcHurryUpButton.Object.PinAt(new(0.5f, 0), new(ButtonWidth, 56), new(0, 60));
        adHurryUpButton = mainPanel.AdButton("", AdLocations.HurryFrameDismantling, ButtonWidth);
        adHurryUpButton.Object.PinAt(new(0.5f, 0), new(ButtonWidth, 52), new(0, 2));
    }
}
