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
            const float rowWidth = 820;
            menu.storedContent = root.AddRow(spacing: Theme.SpacingM, name: "parts").AlignChildren(Anchor.Centre);
            menu.storedContent.PinAt(Anchor.Bottom, size: new(rowWidth, DismantleItemStoredComponent.CellSize.Y), offset: new(0, Theme.SpacingL));

            menu.BuildControlsForEmptyCrane(root);
            menu.BuildStorageCounter(root);
            menu.fadingControls = [.. new[] { menu.mainPanel, menu.storedContent, menu.slotContent }.Select(static part => part.Add<CanvasGroup>())];

            // a tap on a vehicle in the storage list puts it into the slot
            ItemToSlotByClick.Build(menu.slotContent, menu.inventory, menu.GetEmptySlot);
        });
    }

    /// <summary>Builds the slot for a vehicle, and the list of vehicles in the player's storage. Both are only visible while the crane is empty.</summary>
    void BuildControlsForEmptyCrane(SceneObject parent)
    {
        slotContent = parent.AddChild("empty").FillParent();
        var draggingLayer = parent.AddChild("dragged").FillParent();
        inventory = NewInventory.Build(slotContent, draggingLayer, frameFilters,
            emptyText: new(TextTables.Dismantling, "no_frames"), cellTemplate: WorkshopItemInfoTemplates.VehicleFrameDismantlingCellTemplate);
        BuildSlot(draggingLayer);

        // draws a dragged vehicle in front of the list and the slot
        draggingLayer.SetAsLastSibling();
    }

    /// <summary>Builds the counter to which the collected parts fly.</summary>
    void BuildStorageCounter(SceneObject parent)
    {
        // it is at the left, below the header, because materials from the presses may still be flying to the centre
        const float headerBottom = RoomHeaderFactory.HeaderDistanceFromTop + RoomHeaderFactory.HeaderHeight;
        itemTopHud = parent.AddStorage();
        itemTopHud.PinAt(Anchor.TopLeft, size: new(168, 38), offset: new(Theme.SpacingL, -headerBottom - Theme.SpacingM));
    }

    /// <summary>Builds the slot on which the player drops a vehicle or vehicle frame.</summary>
    void BuildSlot(SceneObject draggingLayer)
    {
        mainSlotDropFrame = slotContent.AddItemSlot(draggingLayer, inventory.uiItemList.optionalItemScrollView);
        mainSlotDropFrame.PinAt(Anchor.Centre, size: slotSize, offset: new(0, 34));
        slotGroup = mainSlotDropFrame.Object.Add<CanvasGroup>();
        WorkshopSlotController.SetStyleForRoom(mainSlotDropFrame);
        mainSlotDropFrame.InitializeSlot(SlotNumber, ValidateSlotCondition, canDragBack: false);
        mainSlotDropFrame.onClick.Add(inventory.OpenOrHighlight);
    }

    /// <summary>Builds the panel with the vehicle's name, the remaining time, and the buttons that shorten it.</summary>
    void BuildTimerPanel(SceneObject parent)
    {
        // the panel is below the tabs
        const float height = 192, tabsBottom = DismantleBuildingMenu.TabsTop + Theme.MinTouchSize;
        mainPanel = parent.AddChild("work").PinAt(Anchor.TopRight, size: new(TimerPanelWidth, height),
            offset: new(-Theme.SpacingL, -tabsBottom - Theme.SpacingM));
        BuildClock();
        BuildHurryUpButtons();
    }

    /// <summary>Builds the vehicle's name, and below it the remaining time or, after the last part, a text that says so.</summary>
    void BuildClock()
    {
        const float height = 64;
        var clock = mainPanel.AddChild("clock").PinAt(Anchor.Top, size: new(TimerPanelWidth, height), offset: default);
        clock.Add<BoxGraphic>(static shape => shape.Style = Theme.Tooltip);

        itemName = clock.AddEmptyText(Theme.TextOnGlass with { FontSize = 15, MinFontSize = 10 });
        itemName.PinAt(Anchor.Top, size: new(TimerPanelWidth - Theme.SpacingXL, 22), offset: new(0, -5));

        const float timerWidth = 150;
        runningTimer = clock.AddTimer(timerWidth, isOnDarkBackground: true, hasRing: true);
        runningTimer.PinAt(Anchor.Bottom, size: new(timerWidth, 34), offset: new(0, 3));

        var completedText = clock.AddText(new LocalizedText(TextTables.Dismantling, "all_parts_off"), Theme.TextOnGlass with { FontSize = 15 });
        completedText.PinAt(Anchor.Bottom, size: new(TimerPanelWidth - Theme.SpacingM, 30), offset: new(0, 4));
        completedContent = completedText.Object;
    }

    /// <summary>Builds the buttons that shorten the remaining time. ShowRemainingTime sets their texts.</summary>
    void BuildHurryUpButtons()
    {
        // as on all pages, the button that costs gems is above the button that plays an ad
        const float adButtonBottom = 2, adButtonHeight = 52, space = 6;
        const float gemsButtonBottom = adButtonBottom + adButtonHeight + space, gemsButtonHeight = 56;

        hcHurryUpButton = mainPanel.AddCostButton("", width: ButtonWidth, name: "hurry up");
        hcHurryUpButton.PinAt(Anchor.Bottom, size: new(ButtonWidth, gemsButtonHeight), offset: new(0, gemsButtonBottom));
        adHurryUpButton = mainPanel.AddAdButton("", AdLocationIds.HurryFrameDismantling, ButtonWidth);
        adHurryUpButton.PinAt(Anchor.Bottom, size: new(ButtonWidth, adButtonHeight), offset: new(0, adButtonBottom));
    }
}
