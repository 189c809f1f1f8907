namespace Vantor;

partial class WorkshopSlotController
{
    static readonly Vector2 controlsSize = new(236, 380), slotSize = new(164, 150);
    static readonly float buttonWidth = controlsSize.X - Theme.SpacingL;

    /// <summary>The height of the slot's centre above the centre of the controls.</summary>
    const float SlotY = 8;

    /// <summary>Builds the controls that are shown over a machine.</summary>
    /// <param name="draggingParent">The parent of an item cell while the player drags it. It must be drawn above everything else.</param>
    /// <param name="readyText">The text of the button that opens the result.</param>
    /// <param name="adLocation">The ad placement where the player watches ads to shorten the work.</param>
    public static T BuildController<T>(SceneObject parent, WorkshopMachine machine, NewInventory inventory, SceneObject draggingParent,
        LocalizedText readyText, string adLocation) where T : WorkshopSlotController, new()
    {
        var root = parent.AddChild("machine");
        root.Rect!.SizeDelta = controlsSize;
        return root.Add<T>(controls =>
        {
            controls.machine = machine;
            controls.BuildTimerPanel(root);
            controls.BuildSlot(root, inventory, draggingParent);
            controls.BuildReadyTapArea(root);
            controls.BuildRentedSlotText(root);
            controls.BuildHurryUpButtons(root, adLocation);
            controls.BuildReadyButton(root, readyText);
        });
    }

    void BuildHurryUpButtons(SceneObject parent, string adLocation)
    {
        var buttons = parent.AddChild("shorten work").FillParent();
        hurryUpGroup = buttons.Add<CanvasGroup>();
        hcCostButton = buttons.AddCostButton("", width: buttonWidth, name: "hurry up");
        adWatchButton = buttons.AddAdButton("", adLocation, buttonWidth);

        // the button that costs gems is above the button that plays an ad, as on all pages
        const float adButtonBottom = 20, gemsButtonBottom = adButtonBottom + Theme.MinTouchSize + 6;
        hcCostButton.PinAt(Anchor.Bottom, size: new(buttonWidth, 54), offset: new(0, gemsButtonBottom));
        adWatchButton.PinAt(Anchor.Bottom, size: new(buttonWidth, Theme.MinTouchSize), offset: new(0, adButtonBottom));
    }

    /// <summary>Builds the button that opens the result. It grows and shrinks a little, to attract attention.</summary>
    void BuildReadyButton(SceneObject parent, LocalizedText text)
    {
        readyButton = parent.AddActionButton(ButtonStyle.Accent, text, width: buttonWidth, name: "result");
        readyButton.SetAction(OpenResult);
        readyButton.PinAt(Anchor.Bottom, size: new(buttonWidth, 54), offset: new(0, 22));
        readyButton.Object.Add<AutoScale>(static scale =>
        {
            scale.frequency = 5;
            scale.minMaxScale = new(0.96f, 1.04f);
        });
    }

    /// <summary>Builds the panel with the item's name and the remaining time.</summary>
    void BuildTimerPanel(SceneObject parent)
    {
        clockTimerPainel = parent.AddChild("clock").PinAt(Anchor.Top, size: new(controlsSize.X - Theme.SpacingM, 64), offset: new(0, -Theme.SpacingXL));
        clockTimerPainel.AddBackground(Theme.Tooltip);
        clockGroup = clockTimerPainel.Add<CanvasGroup>();

        itemName = clockTimerPainel.AddEmptyText(Theme.TextOnGlass with { FontSize = 15, MinFontSize = 10 });
        itemName.PinAt(Anchor.Top, size: new(controlsSize.X - Theme.SpacingXL, 22), offset: new(0, -5));
        timerUI = clockTimerPainel.AddTimer(width: 150, isOnDarkBackground: true, hasRing: true);
        timerUI.PinAt(Anchor.Bottom, size: new(150, 34), offset: new(0, 3));
        BuildExtraInfo(clockTimerPainel);
    }

    /// <summary>Builds a text about the work, directly below the panel with the remaining time.</summary>
    void BuildExtraInfo(SceneObject timerPanel)
    {
        const float height = 26, gap = 4;
        var panel = timerPanel.AddChild("prospect");
        panel.PinAt(Anchor.Bottom, size: new(controlsSize.X - Theme.SpacingXL, height), offset: new(0, -height - gap));
        panel.AddBackground(Theme.Pill);
        extraInfoText = panel.AddEmptyText(Theme.TextOnGlass with { FontSize = 15, MinFontSize = 10 });
        extraInfoText.FillParent(2);
    }

    /// <summary>Builds the slot into which the player drops an item. Its frame is visible only while the machine is empty.</summary>
    void BuildSlot(SceneObject parent, NewInventory inventory, SceneObject draggingParent)
    {
        slotDropItem = parent.AddItemSlot(draggingParent, inventory.uiItemList.optionalItemScrollView);
        slotDropItem.PinAt(Anchor.Centre, size: slotSize, offset: new(0, SlotY));
        slotDropItem.onClick.Add(inventory.OpenOrHighlight);
        SetStyleForRoom(slotDropItem);
        HideBackgroundWhileOccupied(slotDropItem);
        HideItemCard(slotDropItem);
    }

    static void HideBackgroundWhileOccupied(SlotDropItem slot) => slot.hideImagesWhenOccupied = [.. slot.hideImagesWhenOccupied, slot.thisImage!];

    /// <summary>Hides the card of the item in the slot, because the machine itself shows the item.</summary>
    static void HideItemCard(SlotDropItem slot) => slot.dropParent.Add<CanvasGroup>(static cardParent =>
    {
        cardParent.Alpha = 0;
        cardParent.CatchesTouches = false;
    });

    /// <summary>Gives a slot in front of a 3D room a translucent background, and a light plus sign instead of the dark one.</summary>
    internal static void SetStyleForRoom(SlotDropItem slot)
    {
        ((BoxGraphic)slot.thisImage!).Style = Theme.HoveredSlot;
        var plusSign = slot.hideImagesWhenOccupied.OfType<Image>().First();
        plusSign.Picture = Icons.Get("plus");
    }

    /// <summary>Builds the text below the slot that says for how long the machine is rented.</summary>
    void BuildRentedSlotText(SceneObject parent)
    {
        const float height = 34;
        var lowerEdgeOfSlot = SlotY - slotSize.Y / 2;
        rentedSlotPanel = parent.AddChild("rented");
        rentedSlotPanel.PinAt(Anchor.Centre, size: new(controlsSize.X - Theme.SpacingM, height), offset: new(0, lowerEdgeOfSlot - height / 2 - Theme.SpacingS));
        rentedSlotPanel.AddBackground(Theme.Tooltip);
        rentedSlotText = rentedSlotPanel.AddEmptyText(Theme.TextOnGlass with { FontSize = 17, MinFontSize = 11 });
        rentedSlotText.FillParent(Theme.SpacingXS);
    }

    /// <summary>Builds an invisible area over a finished machine. A tap on it opens the result, as the button does.</summary>
    void BuildReadyTapArea(SceneObject parent)
    {
        readyTapArea = parent.AddChild("ready machine").PinAt(Anchor.Centre, size: new(controlsSize.X, 200), offset: new(0, SlotY));
        readyTapArea.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        readyTapArea.Add<Button>().AddClickSound().Clicked.Add(OpenResult);
    }
}
