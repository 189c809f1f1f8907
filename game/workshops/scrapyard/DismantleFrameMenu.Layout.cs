namespace Vantor;

partial class DismantleFrameMenu
{
    const float TimerPanelWidth = 232, ButtonWidth = 206;
    static readonly Vector2 slotSize = new(196, 188);

    public static DismantleFrameMenu Build(SceneObject parent, ScrapyardRoom yard, DismantleBuildingMenu buildingMenu)
    {
        var root = parent.AddChild("crane").FillParent();
        return root.Add<DismantleFrameMenu>(menu =>
        {
            menu.scrapyardRoom = yard;
            menu.building = buildingMenu;
            menu.BuildTimerPanel(root);
            menu.storedContent = root.AddRow(null, Theme.SpacingM, name: "parts").CentreChildren();
            menu.storedContent.PinAt(new(0.5f, 0), new(820, DismantleItemStoredComponent.CellSize.Y), new(0, Theme.SpacingL));
            menu.storedContent.Get<RowLayout>()!.Alignment = new(0.5f);
            menu.slotContent = root.AddChild("empty").FillParent();
            var draggingLayer = root.AddChild("dragged").FillParent();
            menu.inventory = NewInventory.Build(menu.slotContent, draggingLayer, frameFilters,
                new(TextTables.Dismantling, "no_frames"), WorkshopItemInfoTemplates.VehicleFrameDismantlingCellTemplate);
            menu.BuildSlot(draggingLayer);
            draggingLayer.SetAsLastSibling();
            menu.itemTopHud = root.AddStorage();
            // the counter is on the left, because materials from the presses may still be flying to the centre
            menu.itemTopHud.Object.PinAt(new(0, 1), new(168, 38),
                new(Theme.SpacingL, -RoomHeaderFactory.HeaderDistanceFromTop - RoomHeaderFactory.HeaderHeight - Theme.SpacingM));
            menu.feedbackCurtain = BuildCurtain(parent);
            ItemToSlotByClick.Build(menu.slotContent, menu.inventory, menu.GetEmptySlot);
        });
    }

    /// <summary>Builds a curtain that consists of two shutters, which meet in the middle of the page.</summary>
    static CurtainTransition BuildCurtain(SceneObject parent)
    {
        const int slats = 9;
        var cover = parent.AddChild("curtain").FillParent();
        var curtain = cover.Add<CurtainTransition>(curtain =>
        {
            curtain.movementTime = timeMoveCurtain;
            curtain.parts = [new(Shutter("left", 0), new(-0.55f, 0)), new(Shutter("right", 0.5f), new(0.55f, 0))];
        });
        curtain.SetState(false);
        return curtain;

        SceneObject Shutter(string name, float startX)
        {
            var shutter = cover.AddChild(name);
            shutter.Add<CachedUiLayer>();
            for (var index = 0; index < slats; index++)
            {
                var slat = shutter.AddChild("slat").FillParent();
                (slat.Rect!.AnchorMin, slat.Rect.AnchorMax) = (new(startX + 0.5f * index / slats, 0), new(startX + 0.5f * (index + 1) / slats, 1));
                slat.Add<BoxGraphic>(static shape => shape.Style = Theme.Slat);
            }
            return shutter;
        }
    }

    void BuildSlot(SceneObject draggingLayer)
    {
        mainSlotDropFrame = slotContent.AddItemSlot(draggingLayer, inventory.uiItemList.optionalItemScrollView);
        mainSlotDropFrame.Object.PinAt(new(0.5f), slotSize, new(0, 34));
        ((BoxGraphic)mainSlotDropFrame.thisImage!).Style = Theme.HoveredSlot;
        mainSlotDropFrame.hideImagesWhenOccupied.OfType<Image>().First().Picture = Icons.Get("plus");
        mainSlotDropFrame.InitializeSlot(SlotNumber, ValidateSlotCondition, canDragBack: false);
        mainSlotDropFrame.onClick.Add(inventory.OpenOrHighlight);
    }

    void BuildTimerPanel(SceneObject parent)
    {
        mainPanel = parent.AddChild("work").PinAt(new(1, 1), new(TimerPanelWidth, 192),
            new(-Theme.SpacingL, -DismantleBuildingMenu.TabsTop - Theme.MinTouchSize - Theme.SpacingM));
        var clock = mainPanel.AddChild("clock").PinAt(new(0.5f, 1), new(TimerPanelWidth, 64), default);
        clock.Add<BoxGraphic>(static shape => shape.Style = Theme.Tooltip);
        itemName = clock.AddText("", Theme.TextOnGlass with { FontSize = 15, MinFontSize = 10 });
        itemName.Object.PinAt(new(0.5f, 1), new(TimerPanelWidth - Theme.SpacingXL, 22), new(0, -5));
        runningTimer = clock.AddTimer(150, isOnDarkBackground: true, hasRing: true);
        runningTimer.Object.PinAt(new(0.5f, 0), new(150, 34), new(0, 3));
        completedContent = clock.AddText(new LocalizedText(TextTables.Dismantling, "all_parts_off"), Theme.TextOnGlass with { FontSize = 15 }).Object
            .PinAt(new(0.5f, 0), new(TimerPanelWidth - Theme.SpacingM, 30), new(0, 4));
        hcHurryUpButton = mainPanel.AddCostButton("", width: ButtonWidth, name: "hurry up");
        hcHurryUpButton.Object.PinAt(new(0.5f, 0), new(ButtonWidth, 56), new(0, 60));
        adHurryUpButton = mainPanel.AddAdButton("", AdLocationIds.HurryFrameDismantling, ButtonWidth);
        adHurryUpButton.Object.PinAt(new(0.5f, 0), new(ButtonWidth, 52), new(0, 2));
    }
}
