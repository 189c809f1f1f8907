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

            // the cells for the parts that have come off the vehicle
            menu.storedContent = root.AddRow(spacing: Theme.SpacingM, name: "parts").AlignChildren(Anchor.Centre);
            menu.storedContent.PinAt(Anchor.Bottom, size: new(820, DismantleItemStoredComponent.CellSize.Y), offset: new(0, Theme.SpacingL));

            // the slot and the storage list, which are only visible while the crane is empty
            menu.slotContent = root.AddChild("empty").FillParent();
            var draggingLayer = root.AddChild("dragged").FillParent();
            menu.inventory = NewInventory.Build(menu.slotContent, draggingLayer, frameFilters,
                new(TextTables.Dismantling, "no_frames"), WorkshopItemInfoTemplates.VehicleFrameDismantlingCellTemplate);
            menu.BuildSlot(draggingLayer);
            draggingLayer.SetAsLastSibling();

            // the counter is on the left, because materials from the presses may still be flying to the centre
            menu.itemTopHud = root.AddStorage();
            menu.itemTopHud.PinAt(Anchor.TopLeft, size: new(168, 38),
                offset: new(Theme.SpacingL, -RoomHeaderFactory.HeaderDistanceFromTop - RoomHeaderFactory.HeaderHeight - Theme.SpacingM));

            menu.feedbackCurtain = BuildCurtain(parent);
            ItemToSlotByClick.Build(menu.slotContent, menu.inventory, menu.GetEmptySlot);
        });
    }

    /// <summary>Builds a curtain that consists of two shutters, which meet in the middle of the page.</summary>
    static CurtainTransition BuildCurtain(SceneObject parent)
    {
        var cover = parent.AddChild("curtain").FillParent();
        var curtain = cover.Add<CurtainTransition>(curtain =>
        {
            curtain.movementTime = timeMoveCurtain;
            var leftShutter = BuildShutter(cover, "left", startX: 0);
            var rightShutter = BuildShutter(cover, "right", startX: 0.5f);
            curtain.parts = [new(leftShutter, hiddenOffset: new(-0.55f, 0)), new(rightShutter, hiddenOffset: new(0.55f, 0))];
        });
        curtain.SetState(false);
        return curtain;
    }

    /// <summary>Builds a shutter of vertical slats, which covers half of the page.</summary>
    /// <param name="startX">The left edge of the shutter, as a fraction of the page's width.</param>
    static SceneObject BuildShutter(SceneObject parent, string name, float startX)
    {
        const int slatCount = 9;
        var shutter = parent.AddChild(name);
        shutter.Add<CachedUiLayer>();
        for (var index = 0; index < slatCount; index++)
        {
            var slat = shutter.AddChild("slat").FillParent();
            slat.Rect!.AnchorMin = new(startX + 0.5f * index / slatCount, 0);
            slat.Rect.AnchorMax = new(startX + 0.5f * (index + 1) / slatCount, 1);
            slat.Add<BoxGraphic>(static shape => shape.Style = Theme.Slat);
        }

        return shutter;
    }

    /// <summary>Builds the slot on which the player drops a vehicle or vehicle frame.</summary>
    void BuildSlot(SceneObject draggingLayer)
    {
        mainSlotDropFrame = slotContent.AddItemSlot(draggingLayer, inventory.uiItemList.optionalItemScrollView);
        mainSlotDropFrame.PinAt(Anchor.Centre, size: slotSize, offset: new(0, 34));
        ((BoxGraphic)mainSlotDropFrame.thisImage!).Style = Theme.HoveredSlot;
        var emptySlotIcon = mainSlotDropFrame.hideImagesWhenOccupied.OfType<Image>().First();
        emptySlotIcon.Picture = Icons.Get("plus");
        mainSlotDropFrame.InitializeSlot(SlotNumber, ValidateSlotCondition, canDragBack: false);
        mainSlotDropFrame.onClick.Add(inventory.OpenOrHighlight);
    }

    /// <summary>Builds the panel with the vehicle's name, the remaining time, and the buttons that shorten it.</summary>
    void BuildTimerPanel(SceneObject parent)
    {
        mainPanel = parent.AddChild("work").PinAt(Anchor.TopRight, size: new(TimerPanelWidth, 192),
            offset: new(-Theme.SpacingL, -DismantleBuildingMenu.TabsTop - Theme.MinTouchSize - Theme.SpacingM));

        var clock = mainPanel.AddChild("clock").PinAt(Anchor.Top, size: new(TimerPanelWidth, 64), offset: default);
        clock.Add<BoxGraphic>(static shape => shape.Style = Theme.Tooltip);
        itemName = clock.AddEmptyText(Theme.TextOnGlass with { FontSize = 15, MinFontSize = 10 });
        itemName.PinAt(Anchor.Top, size: new(TimerPanelWidth - Theme.SpacingXL, 22), offset: new(0, -5));
        runningTimer = clock.AddTimer(width: 150, isOnDarkBackground: true, hasRing: true);
        runningTimer.PinAt(Anchor.Bottom, size: new(150, 34), offset: new(0, 3));
        completedContent = clock.AddText(new LocalizedText(TextTables.Dismantling, "all_parts_off"), Theme.TextOnGlass with { FontSize = 15 }).Object
            .PinAt(Anchor.Bottom, size: new(TimerPanelWidth - Theme.SpacingM, 30), offset: new(0, 4));

        BuildHurryUpButtons();
    }

    void BuildHurryUpButtons()
    {
        // the button that costs gems is above the button that plays an ad, as on all pages
        const float adButtonBottom = 2, adButtonHeight = 52, gemsButtonBottom = adButtonBottom + adButtonHeight + 6;
        hcHurryUpButton = mainPanel.AddCostButton("", width: ButtonWidth, name: "hurry up");
        hcHurryUpButton.PinAt(Anchor.Bottom, size: new(ButtonWidth, 56), offset: new(0, gemsButtonBottom));
        adHurryUpButton = mainPanel.AddAdButton("", AdLocationIds.HurryFrameDismantling, ButtonWidth);
        adHurryUpButton.PinAt(Anchor.Bottom, size: new(ButtonWidth, adButtonHeight), offset: new(0, adButtonBottom));
    }
}
