namespace Vantor;

partial class PopupPiggyBank
{
    const float PopupWidth = 820, ContentHeight = 372, KitchenWidth = 350, PigSize = 236, ScalesSize = 250, BundleSize = 130, FeatherSize = 120;
    const float BundleTiltDegrees = 62;

    /// <summary>Scale of the pig's picture while the piggy bank is empty. Without this scale, the thin pig would be as tall as the fat one.</summary>
    const float ThinPigScale = 0.72f;

    static readonly Vector2 PigPositionOnScales = new(0, 66), PigPositionInDoorway = new(8, -72), DoorSize = new(250, 336);

    /// <summary>The distance from the middle of the pig to the middle of the feather, whose tip then touches the pig's snout.</summary>
    static readonly Vector2 FeatherOffsetFromPig = new(112, -40);

    /// <summary>Where the pig lands when it leaves: twice on the table, and then outside of the kitchen.</summary>
    static readonly Vector2[] pigLandingPoints = [new(-62, -66), new(-176, -66), new(-290, -66)];

    static readonly BoxStyle
        dialStyle = new() { FillColour = Colour.FromHex("F6EFE2"), GradientBottomColour = Colour.FromHex("E9DFCB"), CornerRadius = 30 },
        needleStyle = new() { FillColour = Theme.Red, CornerRadius = 3 },
        wall = new() { FillColour = Colour.FromHex("FCE3C5"), GradientBottomColour = Colour.FromHex("F6CFA4"), CornerRadius = 18 },
        table = new() { FillColour = Colour.FromHex("B9764A"), GradientBottomColour = Colour.FromHex("95582F"), CornerRadius = 18, RoundsBottomOnly = true },
        doorFrame = new()
        {
            FillColour = Colour.FromHex("A9622F"),
            GradientBottomColour = Colour.FromHex("7F4420"),
            CornerRadius = 22,
            RoundsTopOnly = true,
            ShadowWidth = 10,
            ShadowOffset = 3,
        },
        eveningSky = new() { FillColour = Colour.FromHex("7FB4E8"), GradientBottomColour = Colour.FromHex("FFD3A0"), CornerRadius = 14, RoundsTopOnly = true },
        hill = new() { FillColour = Colour.FromHex("A9D27C"), GradientBottomColour = Colour.FromHex("7FB35A"), CornerRadius = 300 },
        path = new() { FillColour = Colour.FromHex("EAD7B0"), GradientBottomColour = Colour.FromHex("D8BE93") };

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("piggy").FillParent();
        var popup = root.Add<PopupPiggyBank>();
        var title = new LocalizedText(TextTables.PiggyBank, "piggy_title");
        var dialog = root.AddDialog(title, popup.BuildContent, PopupWidth, popup.ClosePopup);

        // the gems fly to the top bar, which must not be dark then
        ScenePages.MoveBelowTopBar(root.Find("veil")!);

        // this button is disabled while the pig leaves
        popup.closeButton = root.Find("close")!.Get<Button>()!;

        var page = dialog.ConvertToPage(PageName);
        page.onEnterPage.Add(popup.FillView);
        return page;
    }

    void BuildContent(SceneObject panel)
    {
        var row = panel.AddRow(spacing: Theme.SpacingL, name: "kitchen").SetSize(height: ContentHeight);
        BuildKitchen(row);
        row.AddColumn(BuildGemColumn, spacing: Theme.SpacingS, name: "gems").SetSize(grow: 1);
    }

    /// <summary>Builds the picture of the pig in its kitchen. Its parts are added from the back to the front.</summary>
    void BuildKitchen(SceneObject row)
    {
        var kitchen = row.AddChild("table").SetSize(KitchenWidth, ContentHeight);
        kitchen.AddBackground(wall);
        kitchenObject = kitchen;
        scalesObject = BuildTableWithScales(kitchen);
        doorwayObject = BuildDoor(kitchen);

        bundleImage = kitchen.AddPicture(Icons.GetModelPicture("ware_piggy_bundle"), BundleSize);
        bundleImage.PinAt(Anchor.Centre, size: new(BundleSize), offset: new(-66, 2));
        bundleImage.Object.LocalEulerAngles = new(0, 0, BundleTiltDegrees);

        // the pig disappears behind the edge of the kitchen when it leaves
        var visibleArea = kitchen.AddChild("visible area").FillParent();
        visibleArea.Add<ClipMask>();
        pigImage = visibleArea.AddEmptyPicture(PigSize);
        pigImage.PinAt(Anchor.Centre, size: new(PigSize), offset: PigPositionOnScales);

        featherImage = kitchen.AddPicture(Icons.GetModelPicture("ware_feather"), FeatherSize);
        featherImage.PinAt(Anchor.Centre, size: new(FeatherSize));
        featherImage.Object.SetActive(false);
    }

    /// <summary>Builds the table with the kitchen scales, on which the pig sits while the piggy bank is being filled.</summary>
    SceneObject BuildTableWithScales(SceneObject kitchen)
    {
        var tableWithScales = kitchen.AddChild("on the scales").FillParent();
        tableWithScales.AddChild("board").PinAt(Anchor.Bottom, size: new(KitchenWidth, 92)).AddBackground(table);
        var scales = tableWithScales.AddPicture(Icons.GetModelPicture("ware_kitchen_scales"), ScalesSize);
        scales.PinAt(Anchor.Bottom, size: new(ScalesSize), offset: new(0, 6));
        needleObject = AddDial(scales.Object);
        return tableWithScales;
    }

    /// <summary>Covers the dial in the picture of the scales with one whose needle can move. Returns the needle.</summary>
    static SceneObject AddDial(SceneObject scales)
    {
        const float dialSize = 56, needleWidth = 6, needleLength = 23;
        var dial = scales.AddChild("dial").PinAt(Anchor.Centre, size: new(dialSize), offset: new(-12.5f, -31.5f));
        dial.AddBackground(dialStyle);

        // the needle turns around its lower end
        var needle = dial.AddChild("needle").PinAt(Anchor.Centre, size: new(needleWidth, needleLength));
        needle.Rect!.Pivot = Anchor.Bottom;
        needle.AddBackground(needleStyle);
        return needle;
    }

    /// <summary>Builds the open door with the evening sky behind it, which is shown when the pig is about to leave.</summary>
    static SceneObject BuildDoor(SceneObject kitchen)
    {
        var door = kitchen.AddChild("doorway").PinAt(Anchor.Bottom, size: DoorSize);
        door.AddBackground(doorFrame);

        // the frame remains visible at the left, at the top and at the right
        const float frameWidth = 18;
        var openingSize = DoorSize - new Vector2(2 * frameWidth, frameWidth);
        var outside = door.AddChild("outside").PinAt(Anchor.Bottom, size: openingSize);
        outside.AddBackground(eveningSky);
        outside.Add<ClipMask>();
        outside.AddChild("hill").PinAt(Anchor.Bottom, size: new(420, 300), offset: new(50, -170)).AddBackground(hill);
        outside.AddChild("path").PinAt(Anchor.Bottom, size: new(110, 74), offset: new(0, -6)).AddBackground(path);
        return door;
    }

    /// <summary>Builds the column beside the kitchen: the number of gems, the texts, the time left and the button that buys the gems.</summary>
    void BuildGemColumn(SceneObject column)
    {
        amount = column.AddEmptyText(Theme.Number with { FontSize = 44, Align = TextAlign.Centre });
        amount.Object.SetSize(height: 56);

        // the bar has a mark at the number of gems from which on the player can buy them
        fillBar = column.AddAnimatedProgressBar(Theme.Blue, Theme.BlueBottom, height: 26);
        fillBar.OnUpdateFillBar.Add(ShowGemsInBar);
        firstMilestone = fillBar.Object.AddChild("first").PinAt(Anchor.Left, size: new(6, 38));
        firstMilestone.Rect!.Pivot = new(0.5f);
        firstMilestone.AddBackground(Theme.Dot with { FillColour = Theme.GoldFrame });

        description = column.AddEmptyText(Theme.Heading with { FontSize = 20, Align = TextAlign.Centre, Wraps = true });
        description.Object.SetSize(height: 76);
        rulesText = column.AddEmptyText(Theme.Label with { Align = TextAlign.Centre, Wraps = true });
        rulesText.Object.SetSize(height: 44);

        var timerRow = column.AddRow(name: "time");
        timerRow.CentreChildrenHorizontally();
        timer = timerRow.AddTimer(width: 170, hasRing: true);

        iapButton = column.AddIAPButton<PiggyIAPButton>(name: "tickle");
    }
}
