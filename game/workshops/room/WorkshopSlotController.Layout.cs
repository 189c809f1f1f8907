namespace Vantor;

partial class WorkshopSlotController
{
    static readonly Vector2 controlsSize = new(236, 380), slotSize = new(164, 150);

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
            controls.hcCostButton = root.AddCostButton("", width: controlsSize.X - Theme.SpacingL, name: "hurry up");
            controls.adWatchButton = root.AddAdButton("", adLocation, controlsSize.X - Theme.SpacingL);
            controls.readyButton = root.AddActionButton(ButtonStyle.Accent, readyText, width: controlsSize.X - Theme.SpacingL, name: "result");
            controls.readyButton.SetAction(controls.OpenResult);
            controls.readyButton.PinAt(Anchor.Bottom, size: new(controlsSize.X - Theme.SpacingL, 54), offset: new(0, 22));

            // places the button that costs gems above the button that plays an ad, as on all pages
            controls.hcCostButton.PinAt(Anchor.Bottom, size: new(controlsSize.X - Theme.SpacingL, 54), offset: new(0, 70));
            controls.adWatchButton.PinAt(Anchor.Bottom, size: new(controlsSize.X - Theme.SpacingL, Theme.MinTouchSize), offset: new(0, 20));
            controls.readyButton.Object.Add<AutoScale>(static breath =>
            {
                breath.frequency = 5;
                breath.minMaxScale = new(0.96f, 1.04f);
            });
        });
    }

    void BuildTimerPanel(SceneObject parent)
    {
        clockTimerPainel = parent.AddChild("clock").PinAt(Anchor.Top, size: new(controlsSize.X - Theme.SpacingM, 64), offset: new(0, -Theme.SpacingXL));
        clockTimerPainel.AddBackground(Theme.Tooltip);
        itemName = clockTimerPainel.AddEmptyText(Theme.TextOnGlass with { FontSize = 15, MinFontSize = 10 });
        itemName.PinAt(Anchor.Top, size: new(controlsSize.X - Theme.SpacingXL, 22), offset: new(0, -5));
        timerUI = clockTimerPainel.AddTimer(width: 150, isOnDarkBackground: true, hasRing: true);
        timerUI.PinAt(Anchor.Bottom, size: new(150, 34), offset: new(0, 3));
        var below = clockTimerPainel.AddChild("prospect").PinAt(Anchor.Bottom, size: new(controlsSize.X - Theme.SpacingXL, 26), offset: new(0, -30));
        below.AddBackground(Theme.Pill);
        extraInfoText = below.AddEmptyText(Theme.TextOnGlass with { FontSize = 15, MinFontSize = 10 });
        extraInfoText.FillParent(2);
    }

    /// <summary>Builds the slot into which the player drops an item. Its frame is visible only while the machine is empty.</summary>
    void BuildSlot(SceneObject parent, NewInventory inventory, SceneObject draggingParent)
    {
        slotDropItem = parent.AddItemSlot(draggingParent, inventory.uiItemList.optionalItemScrollView);
        slotDropItem.PinAt(Anchor.Centre, size: slotSize, offset: new(0, 8));
        var background = (BoxGraphic)slotDropItem.thisImage!;
        background.Style = Theme.HoveredSlot;
        slotDropItem.hideImagesWhenOccupied.OfType<Image>().First().Picture = Icons.Get("plus");
        slotDropItem.hideImagesWhenOccupied = [.. slotDropItem.hideImagesWhenOccupied, background];
        slotDropItem.dropParent.Add<CanvasGroup>(static group =>
        {
            group.Alpha = 0;
            group.CatchesTouches = false;
        });
        slotDropItem.onClick.Add(inventory.OpenOrHighlight);

        // an invisible area over a finished machine; a tap on it opens the result, as the button does
        readyTapArea = parent.AddChild("ready machine").PinAt(Anchor.Centre, size: new(controlsSize.X, 200), offset: new(0, 8));
        readyTapArea.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        readyTapArea.Add<Button>().AddClickSound().Clicked.Add(OpenResult);
        rentedSlotText = parent.AddEmptyText(Theme.TextOnPicture);
        rentedSlotText.PinAt(Anchor.Centre, size: new(controlsSize.X, 30), offset: new(0, 8 - slotSize.Y / 2 - Theme.SpacingM));
    }
}
