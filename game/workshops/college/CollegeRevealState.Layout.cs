namespace Vantor.College;

partial class CollegeRevealState
{
    public static readonly AppraisalResultStyle[] ResultStyles =
    [
        new(AppraisalStatus.REPLICA, "college_replica", "", Colour.FromHex("9AA3AE"), 0.7f, AudioList.COLLEGE_STAMP_REPLICA),
        new(AppraisalStatus.AUTHENTIC, "college_authentic", "seal_authentic", Theme.GoldLight, 1.2f, AudioList.COLLEGE_STAMP_AUTHENTIC),
        new(AppraisalStatus.SPECIAL_EDITION, "college_special", "seal_special", Colour.FromHex("E79BFF"), 1.8f, AudioList.COLLEGE_STAMP_SPECIAL),
    ];

    /// <summary>The colour of the light before the stamp falls. It is the same for all results, so it doesn't reveal the result.</summary>
    static readonly Colour initialLightColour = Colour.FromHex("FFF3DC");

    static readonly Vector2 loreSize = new(WorkshopResultPageFactory.ColumnWidth, 216), replicaTagSize = new(210, 76), sealSize = new(150, 190);

    public static CollegeRevealState Build(SceneObject parent, CollegeRevealItemMenu menu, AppraisalResultStyle style)
    {
        var root = parent.AddChild(style.TitleKey).FillParent();
        return root.Add<CollegeRevealState>(state =>
        {
            state.collegeRevealItemMenu = menu;
            state.style = style;
            (state.groupTransition, state.itemCard) = root.AddResultWindow(menu.LeaveWithoutCollecting, state.BuildNewValues, window =>
            {
                state.lightRays = window.AddLightRays(initialLightColour);
                window.Add<Button>().Clicked.Add(state.SkipAnimation);
            });
            state.stamp = BuildStamp(state.itemCard.Object, style);
            if (style.Status == AppraisalStatus.SPECIAL_EDITION)
                state.confetti = root.AddChild("confetti").PinAt(new(0.5f, 0.4f), size: new(10)).Add<Confetti>();
            state.networthValue.SetFormatNumber(new CustomFormat(state.FormatNumberNetworth));
            state.priceValue.SetFormatNumber(new CustomFormat(state.FormatNumberPrice));
        });
    }

    void BuildNewValues(SceneObject column)
    {
        newValuesGroup = column.Add<CanvasGroup>();
        column.AddResultTitle(new(TextTables.WorkshopsTableName, style.TitleKey));
        (oldPriceValue, priceValue) = column.AddOldAndNewValue("sc");
        (oldNetworthValue, networthValue) = column.AddOldAndNewValue("net_worth");
        if (style.Status == AppraisalStatus.REPLICA)
        {
            failedRevealText = column.AddText("", Theme.TextOnPicture with { FontSize = 18, Wraps = true, LineHeightFactor = 1.3f });
            retryButton = column.AddCostButton("", width: WorkshopResultPageFactory.ColumnWidth, style: ButtonStyle.Accent, name: "retry");
        }
        else
        {
            var card = column.AddCard(Theme.PaperEdge, loreSize, name: "lore");
            card.Add<CachedUiLayer>();
            loreView = ItemLoreFactory.BuildLoreView(card, loreSize);
        }

        collectButton = column.AddCollectButton(new(TextTables.Common, "collect"), () => collegeRevealItemMenu.CollectItem().Forget());
    }

    /// <summary>Builds the stamp: a paper tag for a replica, or a seal with ribbons for an authentic item.</summary>
    static SceneObject BuildStamp(SceneObject card, AppraisalResultStyle style)
    {
        var isReplica = style.Status == AppraisalStatus.REPLICA;
        var stamp = card.AddChild("stamp").PinAt(Anchor.BottomRight, isReplica ? replicaTagSize : sealSize, isReplica ? new(26, 96) : new(14, 44));
        stamp.LocalEulerAngles = new(0, 0, isReplica ? 11 : -9);
        stamp.Add<CachedUiLayer>();
        if (!isReplica)
        {
            stamp.AddIcon("glow", 260).PinAt(Anchor.Centre, size: new(260));
            stamp.AddIcon(style.IconName, sealSize.Y).PinAt(Anchor.Centre, size: new(sealSize.Y));
            return stamp;
        }

        stamp.AddBackground(
            Theme.Card with
            {
                FillColour = Colour.FromHex("EADBBD"),
                GradientBottomColour = Colour.FromHex("D9C7A2"),
                EdgeColour = Colour.FromHex("B49C70"),
                CornerRadius = 10,
            });
        stamp.AddChild("hole").PinAt(Anchor.Left, new(16), new(Theme.SpacingS, 2)).AddBackground(Theme.Dot with { FillColour = Colour.FromHex("8C7A55") });
        var text = stamp.AddText(new LocalizedText(TextTables.WorkshopsTableName, "college_replica_tag"),
            Theme.Heading with { FontSize = 26, Align = TextAlign.Centre, Wraps = false });
        text.FillParent(Theme.SpacingXS);
        text.Rect.OffsetMin = new(34, Theme.SpacingXS);
        return stamp;
    }

    /// <summary>How the page of one result looks and sounds.</summary>
    /// <param name="PauseSeconds">Seconds before the stamp falls.</param>
    public sealed record AppraisalResultStyle(AppraisalStatus Status, string TitleKey,
        string IconName, Colour LightColour, float PauseSeconds, AudioList Sound);
}
