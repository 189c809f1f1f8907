namespace Vantor.UI;

partial class GuessThePriceResultsView
{
    const float CardWidth = 150, CardHeight = 234, CardScale = 1.08f, RowsLeft = 300, RowsWidth = 530, BonusWidth = 300, ShowmasterSize = 350, MarkSize = 30;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("quiz_results").FillParent();
        root.AddChild("veil").FillParent().Add<BoxGraphic>(static shape =>
            shape.Style = Theme.CurtainNight with { FillColour = Colour.FromHex("3A2B6BC8"), GradientBottomColour = Colour.FromHex("140F30F0") });
        return root.Add<GuessThePriceResultsView>(view =>
        {
            view.showmaster = root.AddCharacter(CharacterType.JARROD, size: ShowmasterSize, framing: CharacterSize.HALF);
            view.showmaster.PinAt(Anchor.BottomLeft, size: new(ShowmasterSize), offset: new(-34, -8));
            view.victoryGroup = BuildTitle(root, "quiz_won", Theme.Gold);
            view.defeatGroup = BuildTitle(root, "quiz_lost", Theme.Violet);
            view.BuildRoundRows(root);
            view.BuildNumbers(root);
            view.BuildBonusPanel(root);
            view.BuildContinueButton(root);

            var transition = root.AddFadeTransition();
            root.Add<UIPage>(page =>
            {
                page.transitions = [transition];
                page.onEnterPage.Add(view.FillView);
            });
        }).Object.Get<UIPage>()!;
    }

    static SceneObject BuildTitle(SceneObject root, string textKey, Colour colour)
    {
        var signStyle = Theme.OrangeSign with
        {
            FillColour = colour,
            GradientBottomColour = Colour.Lerp(colour, Colour.Black, 0.15f),
            EdgeColour = Colour.Lerp(colour, Colour.Black, 0.4f),
            CornerRadius = 32,
            EdgeHeight = 6,
        };
        var sign = root.AddChild(textKey).PinAt(Anchor.Top, size: new(620, 66), offset: new(0, -Theme.SpacingM));
        sign.Add<BoxGraphic>(shape => shape.Style = signStyle);

        var textStyle = Theme.CreateTextOnColour(size: 32, Theme.DarkBrown) with { Wraps = false };
        sign.AddText(new LocalizedText(TextTables.Auction, textKey), textStyle).FillParent(Theme.SpacingXS);
        return sign;
    }

    /// <summary>Builds the two rows in which the guessed items are shown.</summary>
    void BuildRoundRows(SceneObject root)
    {
        const float firstRowTop = 92, enlargedHeight = CardHeight * CardScale;
        for (var row = 0; row < 2; row++)
        {
            var distanceFromTop = firstRowTop + row * (enlargedHeight + Theme.SpacingXS);
            var list = root.AddRow(spacing: Theme.SpacingS, name: $"rounds {row + 1}")
                .PinAt(Anchor.TopLeft, size: new(RowsWidth, CardHeight), offset: new(RowsLeft, -distanceFromTop));
            list.LocalScale = new(CardScale);
            list.AlignChildren(Anchor.Centre);
            statusLists.Add(list);
        }
    }

    /// <summary>Builds the number of right guesses and the gained experience below the items.</summary>
    void BuildNumbers(SceneObject root)
    {
        var hitsRow = root.AddRow(spacing: 0, name: "hits").PinAt(Anchor.BottomLeft, size: new(160, 64), offset: new(RowsLeft + 130, Theme.SpacingS));
        hitCountText = hitsRow.AddEmptyText(Theme.CreateTextOnColour(size: 54, Theme.DarkBrown) with { Wraps = false });
        totalCountText = hitsRow.AddEmptyText(Theme.CreateTextOnColour(size: 30, Theme.DarkBrown) with { Wraps = false });
        (experienceGroup, experienceText) = root.AddAmountPill("experience", width: 150);
        experienceGroup.PinAt(Anchor.BottomLeft, size: new(150, 44), offset: new(RowsLeft + 290, Theme.SpacingL));
    }

    /// <summary>Builds the panel on the right: the bonus item, and how many right guesses it requires.</summary>
    void BuildBonusPanel(SceneObject root)
    {
        var bonus = root.AddChild("bonus").PinAt(Anchor.Right, size: new(BonusWidth + Theme.SpacingXL, 478), offset: new(-Theme.SpacingXL, 10));
        bonus.Add<BoxGraphic>(static shape => shape.Style = Theme.Panel);

        // a frame around the panel, which shows that the player has won the item
        bonusGlow = bonus.AddChild("glow").FillParent(margin: -9);
        bonusGlow.Add<BoxGraphic>(static shape => shape.Style = Theme.SelectionFrame with { CornerRadius = 34, BorderWidth = 8 });

        var cardSize = new Vector2(BonusWidth, 320);
        bonusItemCard = bonus.AddItemPresentationCard(cardSize, valueLabel: new(TextTables.Auction, "quiz_bonus"));
        bonusItemCard.PinAt(Anchor.Top, cardSize, offset: new(0, -Theme.SpacingM));
        BuildBonusProgress(bonus);
    }

    /// <summary>Builds the text that says how many right guesses the bonus item requires, and below it the row with a mark for each of them.</summary>
    void BuildBonusProgress(SceneObject bonus)
    {
        bonusItemDescriptionText = bonus.AddEmptyText(Theme.Message with { FontSize = 18, Align = TextAlign.Centre });
        bonusItemDescriptionText.PinAt(Anchor.Bottom, size: new(BonusWidth, 56), offset: new(0, 62));

        bonusProgressMarks = bonus.AddRow(spacing: Theme.SpacingXS, name: "needed")
            .PinAt(Anchor.Bottom, size: new(BonusWidth, MarkSize), offset: new(0, Theme.SpacingL));
        bonusProgressMarks.AlignChildren(Anchor.Centre);
    }

    void BuildContinueButton(SceneObject root)
    {
        var text = new LocalizedText(TextTables.Auction, GO_TO_HAUL_KEY);
        var button = root.AddActionButton(ButtonStyle.Accent, text, Continue, width: 320, name: "go on").PressOnEnterKey();
        button.PinAt(Anchor.BottomRight, size: new(BonusWidth + Theme.SpacingXL, Theme.ButtonHeight), offset: new(-Theme.SpacingXL, Theme.SpacingM));
        continueButtonText = button.textButton!;
    }

    /// <summary>Adds the mark for one of the right guesses that the bonus item requires.</summary>
    static void AddBonusMark(SceneObject row, bool isHit)
    {
        var mark = row.AddChild("pip").SetSize(MarkSize, MarkSize);
        if (!isHit)
        {
            mark.Add<BoxGraphic>(static shape => shape.Style = Theme.Slot with { CornerRadius = MarkSize / 2 });
            return;
        }

        mark.Add<BoxGraphic>(static shape => shape.Style = Theme.RoundSign with { FillColour = Theme.GreenBottom, BorderWidth = 3 });
        mark.AddIcon("check", 18).PinAt(Anchor.Centre, size: new(18));
    }

    /// <summary>Adds the card of a guessed item, with the result and the guessed price below it.</summary>
    static GuessThePriceRoundStatusContainer AddRoundCard(SceneObject row)
    {
        var root = row.AddChild("guess").SetSize(CardWidth, CardHeight);
        root.Add<CachedUiLayer>();
        var card = root.AddItemCard("find");
        card.PinAt(Anchor.Top, size: ItemCardFactory.SmallCardSize);
        var badge = GuessThePriceRoundStatusContainer.Build(root, withPrice: true);
        badge.PinAt(Anchor.Bottom, GuessThePriceRoundStatusContainer.SizeWithPrice);
        badge.itemCells = [card];
        return badge;
    }
}
