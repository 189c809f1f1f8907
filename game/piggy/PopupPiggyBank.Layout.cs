namespace Vantor;

partial class PopupPiggyBank
{
    const float Width = 820, Body = 372, KitchenWidth = 350, PigSize = 236, ScalesSize = 250;

    /// <summary>Scale of the picture of an empty pig. Each picture fills its frame, so the pictures of thin pigs must be made smaller.</summary>
    const float EmptyScale = 0.72f;

    static readonly Vector2 PigPosition = new(0, 66), LeavingPosition = new(8, -72), DoorSize = new(250, 336);

    static readonly BoxStyle
        wall = new() { Fill = Colour.FromHex("FCE3C5"), FillBelow = Colour.FromHex("F6CFA4"), Radius = 18 },
        table = new() { Fill = Colour.FromHex("B9764A"), FillBelow = Colour.FromHex("95582F"), Radius = 18, RoundBottomOnly = true },
        frame = new() { Fill = Colour.FromHex("A9622F"), FillBelow = Colour.FromHex("7F4420"), Radius = 22, RoundTopOnly = true, Shadow = 10, ShadowDrop = 3 },
        evening = new() { Fill = Colour.FromHex("7FB4E8"), FillBelow = Colour.FromHex("FFD3A0"), Radius = 14, RoundTopOnly = true },
        hill = new() { Fill = Colour.FromHex("A9D27C"), FillBelow = Colour.FromHex("7FB35A"), Radius = 300 },
        path = new() { Fill = Colour.FromHex("EAD7B0"), FillBelow = Colour.FromHex("D8BE93") };

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("piggy").FillParent();
        var popup = root.Add<PopupPiggyBank>();
        var page = root.Dialog(new(Texts.PiggyBank, "piggy_title"), popup.Fill, Width, popup.ClosePopup).AsPage(PageName);
        popup.closeButton = root.Find("close")!.Get<Button>()!;
        page.onEnterPage.Add(popup.FillView);
        return page;
    }

    void Fill(SceneObject panel)
    {
        var row = panel.Row(null, Theme.SpacingL, name: "kitchen").SetSize(height: Body);
        var kitchen = row.Child("table").SetSize(KitchenWidth, Body);
        kitchen.AddBackground(wall);
        scales = kitchen.Child("on the scales").FillParent();
        scales.Child("board").PinAt(new(0.5f, 0), new(KitchenWidth, 92)).AddBackground(table);
        scales.Picture(Icons.Portrait("ware_kitchen_scales"), ScalesSize).Object.PinAt(new(0.5f, 0), new(ScalesSize), new(0, 6));
        doorway = BuildDoor(kitchen);
        pig = kitchen.Picture(null, PigSize);
        pig.Object.PinAt(new(0.5f), new(PigSize), PigPosition);
        bundle = kitchen.Picture(Icons.Portrait("ware_piggy_bundle"), 130);
        bundle.Object.PinAt(new(0.5f), new(130), new(-66, 2)).LocalAngles = new(0, 0, 62);
        bundle.Object.SetAsFirstSibling();
        feather = kitchen.Picture(Icons.Portrait("ware_feather"), 120);
        feather.Object.PinAt(new(0.5f), new(120), new(112, 26)).SetActive(false);

        // moves the two backgrounds, door and scales, behind the pig and its bundle
        foreach (var part in (SceneObject[])[doorway, scales])
            part.SetAsFirstSibling();

        row.Column(column =>
        {
            amount = column.Text("", Theme.Number with { Size = 44, Align = TextAlign.Centre });
            amount.Object.SetSize(height: 56);
            fillBar = column.AnimatedBar(Theme.Blue, Theme.BlueBelow, 26);
            firstMilestone = fillBar.Object.Child("first").PinAt(new(0, 0.5f), new(6, 38));
            firstMilestone.Rect!.Pivot = new(0.5f);
            firstMilestone.AddBackground(Theme.Dot with { Fill = Theme.GoldRim });
            description = column.Text("", Theme.Heading with { Size = 20, Align = TextAlign.Centre, Wraps = true });
            description.Object.SetSize(height: 76);
            howToPlay = column.Text("", Theme.Label with { Align = TextAlign.Centre, Wraps = true });
            howToPlay.Object.SetSize(height: 44);
            column.Row(time => timer = time.Timer(170, hasRing: true), name: "time").Get<RowLayout>()!.Alignment = new(0.5f);
            iapButton = column.IAPButton<PiggyIAPButton>(name: "tickle");
        }, Theme.SpacingS, name: "gems").SetSize(grow: 1);
    }

    /// <summary>Builds the open door with the evening sky behind it, which is shown when the pig is about to leave.</summary>
    static SceneObject BuildDoor(SceneObject kitchen)
    {
        var door = kitchen.Child("doorway").PinAt(new(0.5f, 0), DoorSize);
        door.AddBackground(frame);
        var outside = door.Child("outside").PinAt(new(0.5f, 0), DoorSize - new Vector2(36, 18));
        outside.AddBackground(evening);
        outside.Add<Mask>();
        outside.Child("hill").PinAt(new(0.5f, 0), new(420, 300), new(50, -170)).AddBackground(hill);
        outside.Child("path").PinAt(new(0.5f, 0), new(110, 74), new(0, -6)).AddBackground(path);
        return door;
    }
}
