namespace Vantor;

partial class WorkshopSlotController
{
    static readonly Vector2 controlsSize = new(306, 440), slotSize = new(146, 130);

    /// <summary>The height of the slot's centre above the centre of the controls.</summary>
    const float SlotY = 8;

    /// <summary>The buttons below the machine: their height, and the width of the two that shorten the work.</summary>
    const float ButtonHeight = 50, HurryUpButtonWidth = 150, ReadyButtonWidth = 212;

    /// <summary>The height of the panel with the remaining time. It lies between the item and the buttons.</summary>
    const float TimerHeight = 34;

    /// <summary>The distance of that panel from the lower edge of the controls.</summary>
    const float TimerBottom = ButtonHeight + Theme.SpacingXS;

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
            controls.draggingLayer = draggingParent;
            controls.BuildTimerPanel(root);
            controls.BuildSlot(root, inventory, draggingParent);
            controls.BuildReadyTapArea(root);
            controls.BuildRentedSlotText(root);
            controls.BuildHurryUpButtons(root, adLocation);
            controls.BuildReadyButton(root, readyText);
        });
    }

    /// <summary>Builds the buttons that shorten the work. They stand side by side, or in the middle if there is only one.</summary>
    void BuildHurryUpButtons(SceneObject parent, string adLocation)
    {
        var buttons = parent.AddRow(spacing: controlsSize.X - 2 * HurryUpButtonWidth, name: "shorten work").AlignChildren(Anchor.Centre);
        buttons.PinAt(Anchor.Bottom, size: new(controlsSize.X, ButtonHeight));
        hurryUpGroup = buttons.Add<CanvasGroup>();
        hcCostButton = buttons.AddCostButton("", width: HurryUpButtonWidth, name: "hurry up");
        adWatchButton = buttons.AddAdButton("", adLocation, HurryUpButtonWidth);
    }

    /// <summary>Builds the button that opens the result. It grows and shrinks a little, to attract attention.</summary>
    void BuildReadyButton(SceneObject parent, LocalizedText text)
    {
        readyButton = parent.AddActionButton(ButtonStyle.Accent, text, width: ReadyButtonWidth, name: "result");
        readyButton.SetAction(OpenResult);
        readyButton.PinAt(Anchor.Bottom, size: new(ReadyButtonWidth, ButtonHeight));
        readyButton.Object.Add<AutoScale>(static scale =>
        {
            scale.frequency = 5;
            scale.minMaxScale = new(0.96f, 1.04f);
        });
    }

    /// <summary>Builds the panel with the item's name and the remaining time, side by side.</summary>
    void BuildTimerPanel(SceneObject parent)
    {
        clockTimerPainel = parent.AddChild("clock").PinAt(Anchor.Bottom, size: new(controlsSize.X, TimerHeight), offset: new(0, TimerBottom));
        clockTimerPainel.AddBackground(Theme.Tooltip);
        clockGroup = clockTimerPainel.Add<CanvasGroup>();

        const float timerWidth = 132;
        var nameWidth = controlsSize.X - timerWidth - 2 * Theme.SpacingM;
        itemName = clockTimerPainel.AddEmptyText(Theme.TextOnGlass with { FontSize = 16, MinFontSize = 10 });
        itemName.PinAt(Anchor.Left, size: new(nameWidth, TimerHeight), offset: new(Theme.SpacingS, 0));
        timerUI = clockTimerPainel.AddTimer(timerWidth, isOnDarkBackground: true, hasRing: true);
        timerUI.PinAt(Anchor.Right, size: new(timerWidth, TimerHeight), offset: new(-Theme.SpacingXS, 0));
        BuildExtraInfo(clockTimerPainel);
    }

    /// <summary>Builds a text about the work, directly above the panel with the remaining time.</summary>
    void BuildExtraInfo(SceneObject timerPanel)
    {
        const float height = 24, gap = 3;
        var panel = timerPanel.AddChild("prospect");
        panel.PinAt(Anchor.Top, size: new(controlsSize.X - Theme.SpacingXL * 2, height), offset: new(0, height + gap));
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

    /// <summary>Builds the text that says for how long the machine is rented. While the machine is empty, it takes the place of the remaining time.</summary>
    void BuildRentedSlotText(SceneObject parent)
    {
        const float height = 34;
        rentedSlotPanel = parent.AddChild("rented");
        rentedSlotPanel.PinAt(Anchor.Bottom, size: new(ReadyButtonWidth, height), offset: new(0, TimerBottom));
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
