namespace Vantor;

partial class WorkshopSlotController
{
    static readonly Vector2 size = new(236, 380), window = new(164, 150);

    /// <summary>Builds the controls over a machine.</summary>
    /// <param name="draggingParent">The parent of a cell while it is dragged. It must lie above everything else.</param>
    /// <param name="ready">The text of the button that shows the result.</param>
    /// <param name="adLocation">The location id of the ads that shorten the work.</param>
    public static T Build<T>(SceneObject row, WorkshopMachine machine, NewInventory inventory, SceneObject draggingParent,
        LocalizedText ready, string adLocation) where T : WorkshopSlotController, new()
    {
        var home = row.Child("machine");
        home.Rect!.SizeDelta = size;
        return home.Add<T>(one =>
        {
            one.machine = machine;
            one.BuildClock(home);
            one.BuildSlot(home, inventory, draggingParent);
            one.hcCostButton = home.CostButton("", width: size.X - Theme.SpacingL, name: "hurry up");
            one.adWatchButton = home.AdButton("", adLocation, size.X - Theme.SpacingL);
            one.readyButton = home.ActionButton(ButtonStyle.Go, ready, width: size.X - Theme.SpacingL, name: "result");
            one.readyButton.SetAction(one.OpenResult);
            one.readyButton.Object.PinAt(new(0.5f, 0), new(size.X - Theme.SpacingL, 54), new(0, 22));
            // the button for gems is above the one for an ad, as on all pages
            one.hcCostButton.Object.PinAt(new(0.5f, 0), new(size.X - Theme.SpacingL, 54), new(0, 70));
            one.adWatchButton.Object.PinAt(new(0.5f, 0), new(size.X - Theme.SpacingL, Theme.MinTouchSize), new(0, 20));
            one.readyButton.Object.Add<AutoScale>(static breath =>
            {
                breath.frequency = 5;
                breath.minMaxScale = new(0.96f, 1.04f);
            });
        });
    }

    void BuildClock(SceneObject home)
    {
        clockTimerPainel = home.Child("clock").PinAt(new(0.5f, 1), new(size.X - Theme.SpacingM, 64), new(0, -Theme.SpacingXL));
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

    /// <summary>Builds the slot. Its frame is visible only while the machine is empty, because otherwise the item itself is.</summary>
    void BuildSlot(SceneObject home, NewInventory inventory, SceneObject draggingParent)
    {
        slotDropItem = home.ItemSlot(draggingParent, inventory.uiItemList.optionalItemScrollView);
        slotDropItem.Object.PinAt(new(0.5f), window, new(0, 8));
        var ground = (BoxGraphic)slotDropItem.thisImage!;
        ground.Style = Theme.SlotOver;
        slotDropItem.hideImagesWhenOccupied.OfType<Image>().First().Picture = Icons.Get("plus");
        slotDropItem.hideImagesWhenOccupied = [.. slotDropItem.hideImagesWhenOccupied, ground];
        slotDropItem.dropParent.Add<CanvasGroup>(static group =>
        {
            group.Alpha = 0;
            group.CatchesTouches = false;
        });
        slotDropItem.onClick.Add(inventory.PointOut);
        // a tap on the finished machine also opens the result
        readyTouch = home.Child("ready machine").PinAt(new(0.5f), new(size.X, 200), new(0, 8));
        readyTouch.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        readyTouch.Add<Button>().AddClickSound().Clicked.Add(OpenResult);
        rentedSlotText = home.Text("", Theme.TextOnPicture);
        rentedSlotText.Object.PinAt(new(0.5f), new(size.X, 30), new(0, 8 - window.Y / 2 - Theme.SpacingM));
    }
}
