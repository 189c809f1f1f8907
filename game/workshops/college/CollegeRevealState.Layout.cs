namespace Vantor.College;

partial class CollegeRevealState
{
    /// <summary>How the page of one result looks and sounds.</summary>
    /// <param name="PauseSeconds">Seconds before the stamp falls.</param>
    public sealed record Look(AppraisalStatus Status, string Text, string Icon, Colour Light, float PauseSeconds, AudioList Sound);

    public static readonly Look[] Looks =
    [
        new(AppraisalStatus.REPLICA, "college_replica", "", Colour.FromHex("9AA3AE"), 0.7f, AudioList.COLLEGE_STAMP_REPLICA),
        new(AppraisalStatus.AUTHENTIC, "college_authentic", "seal_authentic", Theme.GoldLight, 1.2f, AudioList.COLLEGE_STAMP_AUTHENTIC),
        new(AppraisalStatus.SPECIAL_EDITION, "college_special", "seal_special", Colour.FromHex("E79BFF"), 1.8f, AudioList.COLLEGE_STAMP_SPECIAL),
    ];

    /// <summary>The colour of the light before the stamp falls. It is the same for all results, so it doesn't reveal the result.</summary>
    static readonly Colour unknownLight = Colour.FromHex("FFF3DC");

    static readonly Vector2 loreSize = new(ResultPageFactory.Width, 216), tag = new(210, 76), seal = new(150, 190);

    public static CollegeRevealState Build(SceneObject parent, CollegeRevealItemMenu menu, Look style)
    {
        var root = parent.Child(style.Text).FillParent();
        return root.Add<CollegeRevealState>(state =>
        {
            state.collegeRevealItemMenu = menu;
            state.look = style;
            (state.groupTransition, state.itemCard) = root.ResultWindow(menu.Leave, state.BuildChanges, window =>
            {
                state.beams = window.Rays(unknownLight);
                window.Add<Button>().Clicked.Add(state.SkipAnimation);
            });
            state.stamp = BuildStamp(state.itemCard.Object, style);
            if (style.Status == AppraisalStatus.SPECIAL_EDITION)
                state.confetti = root.Child("confetti").PinAt(new(0.5f, 0.4f), new(10)).Add<Confetti>();
            state.networthValue.SetFormatNumber(new CustomFormat(state.FormatNumberNetworth));
            state.priceValue.SetFormatNumber(new CustomFormat(state.FormatNumberPrice));
        });
    }

    void BuildChanges(SceneObject column)
    {
        changes = column.Add<CanvasGroup>();
        column.ResultTitle(new(Texts.Workshops, look.Text));
        (oldPriceValue, priceValue) = column.WorthChange("sc");
        (oldNetworthValue, networthValue) = column.WorthChange("net_worth");
        if (look.Status == AppraisalStatus.REPLICA)
        {
            failedRevealText = column.Text("", Theme.TextOnPicture with { Size = 18, Wraps = true, LineHeight = 1.3f });
            retryButton = column.CostButton("", width: ResultPageFactory.Width, style: ButtonStyle.Go, name: "retry");
        }
        else
        {
            var card = column.Card(Theme.PaperEdge, loreSize, name: "lore");
            card.Add<TextureLayer>();
            loreView = ItemLoreFactory.Build(card, loreSize);
        }
        collectButton = column.CollectButton(new(Texts.Base, "collect"), () => collegeRevealItemMenu.CollectItem().Forget());
    }

    /// <summary>Builds the stamp: a paper tag for a replica, or a seal with ribbons for an authentic item.</summary>
    static SceneObject BuildStamp(SceneObject card, Look style)
    {
        var isReplica = style.Status == AppraisalStatus.REPLICA;
        var stamp = card.Child("stamp").PinAt(new(1, 0), isReplica ? tag : seal, isReplica ? new(26, 96) : new(14, 44));
        stamp.LocalAngles = new(0, 0, isReplica ? 11 : -9);
        stamp.Add<TextureLayer>();
        if (!isReplica)
        {
            stamp.Icon("glow", 260).Object.PinAt(new(0.5f), new(260));
            stamp.Icon(style.Icon, seal.Y).Object.PinAt(new(0.5f), new(seal.Y));
            return stamp;
        }
        stamp.AddBackground(
            Theme.Card with { Fill = Colour.FromHex("EADBBD"), FillBelow = Colour.FromHex("D9C7A2"), EdgeColour = Colour.FromHex("B49C70"), Radius = 10 });
        stamp.Child("hole").PinAt(new(0, 0.5f), new(16), new(Theme.SpacingS, 2)).AddBackground(Theme.Dot with { Fill = Colour.FromHex("8C7A55") });
        var text = stamp.Text(new LocalizedText(Texts.Workshops, "college_replica_tag"),
            Theme.Heading with { Size = 26, Align = TextAlign.Centre, Wraps = false });
        text.Object.FillParent(Theme.SpacingXS);
        text.Rect.OffsetMin = new(34, Theme.SpacingXS);
        return stamp;
    }
}
