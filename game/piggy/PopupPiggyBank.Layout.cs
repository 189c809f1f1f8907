namespace Vantor;

partial class PopupPiggyBank
{
    const float Width = 820, Body = 372, KitchenWidth = 350, PigSize = 236, ScalesSize = 250;

    static readonly Vector2 PigPlace = new(0, 34);

    static readonly BoxStyle
        wall = new() { Fill = Colour.FromHex("FCE3C5"), FillBelow = Colour.FromHex("F6CFA4"), Radius = 18 },
        table = new() { Fill = Colour.FromHex("B9764A"), FillBelow = Colour.FromHex("95582F"), Radius = 18, RoundBottomOnly = true };

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("piggy").Filling();
        var popup = home.Add<PopupPiggyBank>();
        var page = home.Dialog(new(Texts.PiggyBank, "piggy_title"), popup.Fill, Width, popup.ClosePopup).Page(PageName);
        popup.closeButton = home.Find("close")!.Get<Button>()!;
        page.onEnterPage.Add(popup.FillView);
        return page;
    }

    void Fill(SceneObject panel)
    {
        var row = panel.Row(null, Theme.Wide, name: "kitchen").Sized(height: Body);
        var kitchen = row.Child("table").Sized(KitchenWidth, Body);
        kitchen.Painted(wall);
        kitchen.Child("board").Pinned(new(0.5f, 0), new(KitchenWidth, 92)).Painted(table);
        kitchen.Picture(Icons.Portrait("ware_kitchen_scales"), ScalesSize).Object.Pinned(new(0.5f, 0), new(ScalesSize), new(0, 6));
        pig = kitchen.Picture(null, PigSize);
        pig.Object.Pinned(new(0.5f), new(PigSize), PigPlace);
        bundle = kitchen.Picture(Icons.Portrait("ware_piggy_bundle"), 130);
        bundle.Object.Pinned(new(1, 0), new(130), new(4, 14));
        feather = kitchen.Picture(Icons.Portrait("ware_feather"), 120);
        feather.Object.Pinned(new(0.5f), new(120), new(112, 26)).SetActive(false);

        row.Column(column =>
        {
            amount = column.Text("", Theme.Number with { Size = 44, Align = TextAlign.Centre });
            amount.Object.Sized(height: 56);
            fillBar = column.GlidingBar(Theme.Blue, Theme.BlueBelow, 26);
            firstMilestone = fillBar.Object.Child("first").Pinned(new(0, 0.5f), new(6, 38));
            firstMilestone.Rect!.Pivot = new(0.5f);
            firstMilestone.Painted(Theme.Dot with { Fill = Theme.GoldRim });
            description = column.Text("", Theme.Heading with { Size = 20, Align = TextAlign.Centre, Wraps = true });
            description.Object.Sized(height: 76);
            howToPlay = column.Text("", Theme.Label with { Align = TextAlign.Centre, Wraps = true });
            howToPlay.Object.Sized(height: 44);
            column.Row(time => timer = time.Timer(170, hasRing: true), name: "time").Get<RowGroup>()!.Alignment = new(0.5f);
            iapButton = column.IAPButton(name: "tickle");
        }, Theme.Space, name: "gems").Sized(grow: 1);
    }
}
