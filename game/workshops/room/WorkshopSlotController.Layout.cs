namespace Vantor;

partial class WorkshopSlotController
{
    static readonly Vector2 size = new(236, 380), window = new(164, 150);

    /// <summary>Builds the controls that are shown over a machine.</summary>
    /// <param name="draggingParent">The parent of an item cell while the player drags it. It must be drawn above everything else.</param>
    /// <param name="readyText">The text of the button that opens the result.</param>
    /// <param name="adLocation">The ad placement where the player watches ads to shorten the work.</param>
    public static T Build<T>(SceneObject row, WorkshopMachine machine, NewInventory inventory, SceneObject draggingParent,
        LocalizedText readyText, string adLocation) where T : WorkshopSlotController, new()
    {
        var root = row.Child("machine");
        root.Rect!.SizeDelta = size;
        return root.Add<T>(controls =>
        {
            controls.machine = machine;
            controls.BuildClock(root);
            controls.BuildSlot(root, inventory, draggingParent);
            controls.hcCostButton = root.CostButton("", width: size.X - Theme.SpacingL, name: "hurry up");
            controls.adWatchButton = root.AdButton("", adLocation, size.X - Theme.SpacingL);
            controls.readyButton = root.ActionButton(ButtonStyle.Go, readyText, width: size.X - Theme.SpacingL, name: "result");
            controls.readyButton.SetAction(controls.OpenResult);
            controls.readyButton.Object.PinAt(new(0.5f, 0), new(size.X - Theme.SpacingL, 54), new(0, 22));
            // the button for gems is above the one for an ad, as on all pages
            controls.hcCostButton.Object.PinAt(new(0.5f, 0), new(size.X - Theme.SpacingL, 54), new(0, 70));
            controls.adWatchButton.Object.PinAt(new(0.5f, 0), new(size.X - Theme.SpacingL, Theme.MinTouchSize), new(0, 20));
            controls.readyButton.Object.Add<AutoScale>(static breath =>
            {
                breath.frequency = 5;
                breath.minMaxScale = new(0.96f, 1.04f);
            });
        });
    }

    void BuildClock(SceneObject parent)
    {
        clockTimerPainel = parent.Child("clock").PinAt(new(0.5f, 1), new(size.X - Theme.SpacingM, 64), new(0, -Theme.SpacingXL));
        clockTimerPainel.AddBackground(Theme.Tip);
        itemName = clockTimerPainel.Text("", Theme.TextOnGlass with { Size = 15, MinSize = 10 });
        itemName.Object.PinAt(new(0.5f, 1), new(size.X - Theme.SpacingXL, 22), new(0, -5));
        timerUI = clockTimerPainel.Timer(150, isOnDarkBackground: true, hasRing: true);
        timerUI.Object.PinAt(new(0.5f, 0), new(150, 34), new(0, 3));
        var below = clockTimerPainel.Child("prospect").PinAt(new(0.5f, 0), new(size.X - Theme.SpacingXL, 26), new(0, -30));
        below.AddBackground(Theme.Pill);
        extraInfoText = below.Text("", Theme.TextOnGlass with { Size = 15, MinSize = 10 });
        extraInfoText.Object.FillParent(2);
    }

    /// <summary>Builds the slot. Its frame is visible only while the machine is empty.</summary>
    void BuildSlot(SceneObject parent, NewInventory inventory, SceneObject draggingParent)
    {
        slotDropItem = parent.ItemSlot(draggingParent, inventory.uiItemList.optionalItemScrollView);
        slotDropItem.Object.PinAt(new(0.5f), window, new(0, 8));
        var background = (BoxGraphic)slotDropItem.thisImage!;
        background.Style = Theme.SlotOver;
        slotDropItem.hideImagesWhenOccupied.OfType<Image>().First().Picture = Icons.Get("plus");
        slotDropItem.hideImagesWhenOccupied = [.. slotDropItem.hideImagesWhenOccupied, background];
        slotDropItem.dropParent.Add<CanvasGroup>(static group =>
        {
            group.Alpha = 0;
            group.CatchesTouches = false;
        });
        slotDropItem.onClick.Add(inventory.PointOut);
        // a tap on a finished machine does the same as its button
        readyTouch = parent.Child("ready machine").PinAt(new(0.5f), new(size.X, 200), new(0, 8));
        readyTouch.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        readyTouch.Add<Button>().AddClickSound().Clicked.Add(OpenResult);
        rentedSlotText = parent.Text("", Theme.TextOnPicture);
        rentedSlotText.Object.PinAt(new(0.5f), new(size.X, 30), new(0, 8 - window.Y / 2 - Theme.SpacingM));
    }
}
