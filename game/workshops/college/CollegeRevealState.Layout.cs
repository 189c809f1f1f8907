namespace Vantor.College;

partial class CollegeRevealState
{
    public static readonly AppraisalResultStyle[] ResultStyles =
    [
        new(AppraisalStatus.REPLICA)
        {
            TitleKey = "college_replica",
            LightColour = Colour.FromHex("9AA3AE"),
            PauseSeconds = 0.7f,
            StampSound = AudioList.COLLEGE_STAMP_REPLICA,
        },
        new(AppraisalStatus.AUTHENTIC)
        {
            TitleKey = "college_authentic",
            SealIcon = "seal_authentic",
            LightColour = Theme.GoldLight,
            PauseSeconds = 1.2f,
            StampSound = AudioList.COLLEGE_STAMP_AUTHENTIC,
        },
        new(AppraisalStatus.SPECIAL_EDITION)
        {
            TitleKey = "college_special",
            SealIcon = "seal_special",
            LightColour = Colour.FromHex("E79BFF"),
            PauseSeconds = 1.8f,
            StampSound = AudioList.COLLEGE_STAMP_SPECIAL,
        },
    ];

    /// <summary>The colour of the light before the stamp falls. It is the same for all results, so it doesn't reveal the result.</summary>
    static readonly Colour initialLightColour = Colour.FromHex("FFF3DC");

    static readonly Vector2 loreSize = new(WorkshopResultPageFactory.ColumnWidth, 216), replicaTagSize = new(210, 76), sealSize = new(150, 190);

    static readonly BoxStyle replicaTagStyle = Theme.Card with
    {
        FillColour = Colour.FromHex("EADBBD"),
        GradientBottomColour = Colour.FromHex("D9C7A2"),
        EdgeColour = Colour.FromHex("B49C70"),
        CornerRadius = 10,
    };

    /// <summary>Builds the page for one result. It is hidden at first.</summary>
    public static CollegeRevealState Build(SceneObject parent, CollegeRevealItemMenu menu, AppraisalResultStyle style)
    {
        var root = parent.AddChild(style.TitleKey).FillParent();
        return root.Add<CollegeRevealState>(state =>
        {
            state.collegeRevealItemMenu = menu;
            state.style = style;
            state.BuildWindow();
        });
    }

    void BuildWindow()
    {
        (groupTransition, itemCard) = Object.AddResultWindow(collegeRevealItemMenu.LeaveWithoutCollecting, BuildResultColumn, BuildBackground);
        stamp = BuildStamp(itemCard.Object, style);
        if (style.Status == AppraisalStatus.SPECIAL_EDITION)
            confetti = Object.AddChild("confetti").PinAt(new(0.5f, 0.4f), size: new(10)).Add<Confetti>();
    }

    /// <summary>Builds the rays of light behind the item's card. A tap on the background skips the pause before the stamp falls.</summary>
    void BuildBackground(SceneObject window)
    {
        lightRays = window.AddLightRays(initialLightColour);
        window.Add<Button>().Clicked.Add(SkipAnimation);
    }

    /// <summary>Builds the column beside the item's card.</summary>
    void BuildResultColumn(SceneObject column)
    {
        resultColumn = ResultColumn.Build(column);
        column.AddResultTitle(new(TextTables.WorkshopsTableName, style.TitleKey));
        (oldPriceValue, priceValue) = column.AddOldAndNewValue(icon: "sc");
        priceValue.SetFormatNumber(new CustomFormat(FormatNumberPrice));
        (oldNetworthValue, networthValue) = column.AddOldAndNewValue(icon: "net_worth");
        networthValue.SetFormatNumber(new CustomFormat(FormatNumberNetworth));

        if (style.Status == AppraisalStatus.REPLICA)
            BuildRetryOffer(column);
        else
            BuildLore(column);
        collectButton = column.AddCollectButton(new(TextTables.Common, "collect"), () => collegeRevealItemMenu.CollectItem().Forget());
    }

    /// <summary>Builds the text about a replica, and the button for another appraisal.</summary>
    void BuildRetryOffer(SceneObject column)
    {
        failedRevealText = column.AddEmptyText(Theme.TextOnPicture with { FontSize = 18, Wraps = true, LineHeightFactor = 1.3f });
        retryButton = column.AddCostButton("", width: WorkshopResultPageFactory.ColumnWidth, style: ButtonStyle.Accent, name: "retry");
    }

    /// <summary>Builds the card with the stories about the item.</summary>
    void BuildLore(SceneObject column)
    {
        var card = column.AddCard(Theme.PaperEdge, loreSize, name: "lore");
        card.Add<CachedUiLayer>();
        loreView = ItemLoreFactory.BuildLoreView(card, loreSize);
    }

    /// <summary>Builds the stamp: a paper tag for a replica, or a seal with ribbons for an authentic item.</summary>
    static SceneObject BuildStamp(SceneObject card, AppraisalResultStyle style) =>
        style.Status == AppraisalStatus.REPLICA ? BuildReplicaTag(card) : BuildSeal(card, style.SealIcon);

    /// <summary>Builds a paper tag with a hole on its left, and a text that says that the item is a replica.</summary>
    static SceneObject BuildReplicaTag(SceneObject card)
    {
        var tag = AddStampObject(card, replicaTagSize, offset: new(16, 334), degrees: 11);
        tag.AddBackground(replicaTagStyle);
        var hole = tag.AddChild("hole").PinAt(Anchor.Left, size: new(16), offset: new(Theme.SpacingS, 2));
        hole.AddBackground(Theme.Dot with { FillColour = Colour.FromHex("8C7A55") });

        var text = tag.AddText(new LocalizedText(TextTables.WorkshopsTableName, "college_replica_tag"),
            Theme.Heading with { FontSize = 26, Align = TextAlign.Centre, Wraps = false });
        text.FillParent(Theme.SpacingXS);

        const float rightOfHole = 34;
        text.Rect.OffsetMin = new(rightOfHole, Theme.SpacingXS);
        return tag;
    }

    static SceneObject BuildSeal(SceneObject card, string icon)
    {
        const float glowSize = 260;
        var seal = AddStampObject(card, sealSize, offset: new(18, 300), degrees: -9);
        seal.AddIcon("glow", glowSize).PinAt(Anchor.Centre, size: new(glowSize));
        seal.AddIcon(icon, sealSize.Y).PinAt(Anchor.Centre, size: new(sealSize.Y));
        return seal;
    }

    /// <summary>Adds an empty, slightly turned object at the right edge of the item's card. It lies on the lower corner of the picture, and covers no text.</summary>
    static SceneObject AddStampObject(SceneObject card, Vector2 size, Vector2 offset, float degrees)
    {
        var stamp = card.AddChild("stamp").PinAt(Anchor.BottomRight, size: size, offset: offset);
        stamp.LocalEulerAngles = new(0, 0, degrees);
        stamp.Add<CachedUiLayer>();
        return stamp;
    }

    /// <summary>How the page of one result looks and sounds.</summary>
    public sealed record AppraisalResultStyle(AppraisalStatus Status)
    {
        public required string TitleKey { get; init; }

        /// <summary>The icon of the seal on the item's card. Empty for a replica, which gets a paper tag instead.</summary>
        public string SealIcon { get; init; } = "";

        /// <summary>The colour of the light after the stamp has fallen.</summary>
        public required Colour LightColour { get; init; }

        /// <summary>Seconds before the stamp falls.</summary>
        public required float PauseSeconds { get; init; }

        public required AudioList StampSound { get; init; }
    }
}
