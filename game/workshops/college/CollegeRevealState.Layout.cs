namespace Vantor.College;

partial class CollegeRevealState
{
    /// <summary>What tells the three answers apart.</summary>
    /// <param name="Breath">Seconds before the stamp comes down.</param>
    public sealed record Look(AppraisalStatus Status, string Text, string Icon, Colour Colour, Colour Light, float Breath, AudioList Sound);

    public static readonly Look[] Looks =
    [
        new(AppraisalStatus.REPLICA, "college_replica", "replica", Theme.GreyEdge, Colour.FromHex("9AA3AE"), 0.35f, AudioList.COLLEGE_STAMP_REPLICA),
        new(AppraisalStatus.AUTHENTIC, "college_authentic", "authentic", Theme.Gold, Colour.FromHex("FFE27A"), 0.9f, AudioList.COLLEGE_STAMP_AUTHENTIC),
        new(AppraisalStatus.SPECIAL_EDITION, "college_special", "special_edition", Theme.Violet, Colour.FromHex("E79BFF"), 1.5f, AudioList.COLLEGE_STAMP_SPECIAL),
    ];

    static readonly Vector2 loreSize = new(ResultPages.Width, 216), tag = new(210, 76);

    public static CollegeRevealState Build(SceneObject parent, CollegeRevealItemMenu menu, Look look)
    {
        var home = parent.Child(look.Text).Filling();
        return home.Add<CollegeRevealState>(state =>
        {
            state.collegeRevealItemMenu = menu;
            state.look = look;
            (state.groupTransition, state.itemCard) = home.ResultWindow(state.BuildChanges, window =>
            {
                window.Rays(look.Light);
                window.Add<Button>().Clicked.Add(state.SkipAnimation);
            });
            state.stamp = BuildStamp(state.itemCard.Object, look);
            if (look.Status == AppraisalStatus.SPECIAL_EDITION)
                state.confetti = home.Child("confetti").Pinned(new(0.5f, 0.4f), new(10)).Add<Confetti>();
            state.networthValue.SetFormatNumber(new CustomFormat(state.FormatNumberNetworth));
            state.priceValue.SetFormatNumber(new CustomFormat(state.FormatNumberPrice));
        });
    }

    void BuildChanges(SceneObject column)
    {
        column.ResultTitle(new(Texts.Workshops, look.Text));
        (oldPriceValue, priceValue) = column.WorthChange("sc");
        (oldNetworthValue, networthValue) = column.WorthChange("net_worth");
        if (look.Status == AppraisalStatus.REPLICA)
        {
            failedRevealText = column.Text("", Theme.OnPicture with { Size = 18, Wraps = true, LineHeight = 1.3f });
            retryButton = column.CostButton("", width: ResultPages.Width, style: Style.Go, name: "retry");
        }
        else
        {
            var card = column.Card(Theme.PaperEdge, loreSize, name: "lore");
            card.Add<Layer>();
            loreView = ItemLores.Build(card, loreSize);
        }
        collectButton = column.ActionButton(Style.Buy, new LocalizedText(Texts.Base, "collect"), () => collegeRevealItemMenu.CollectItem().Forget(), ResultPages.Width).OnEnter();
    }

    /// <summary>A paper tag for a replica, a seal for what is real.</summary>
    static SceneObject BuildStamp(SceneObject card, Look look)
    {
        var stamp = card.Child("stamp").Pinned(new(1, 0), look.Status == AppraisalStatus.REPLICA ? tag : new(150), new(34, 96));
        stamp.LocalAngles = new(0, 0, look.Status == AppraisalStatus.REPLICA ? 11 : -9);
        stamp.Add<Layer>();
        if (look.Status != AppraisalStatus.REPLICA)
        {
            stamp.Icon("glow", 260).Object.Pinned(new(0.5f), new(260));
            stamp.Disc(look.Icon, look.Colour, 150).Pinned(new(0.5f), new(150));
            return stamp;
        }
        stamp.Add<Shape>(static shape =>
        {
            shape.Style = Theme.Card with { Fill = Colour.FromHex("EADBBD"), FillBelow = Colour.FromHex("D9C7A2"), EdgeColour = Colour.FromHex("B49C70"), Radius = 10 };
            shape.RaycastTarget = false;
        });
        stamp.Child("hole").Pinned(new(0, 0.5f), new(16), new(Theme.Space, 2)).Add<Shape>(static shape =>
        {
            shape.Style = Theme.Dot with { Fill = Colour.FromHex("8C7A55") };
            shape.RaycastTarget = false;
        });
        var text = stamp.Text(new LocalizedText(Texts.Workshops, "college_replica_tag"), Theme.Heading with { Size = 26, Align = TextAlign.Centre, Wraps = false });
        text.Object.Filling(Theme.Gap);
        text.Rect.OffsetMin = new(34, Theme.Gap);
        return stamp;
    }
}
