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
            view.victoryGroup = Title("quiz_won", Theme.Gold);
            view.defeatGroup = Title("quiz_lost", Theme.Violet);
            for (var row = 0; row < 2; row++)
            {
                var list = root.AddRow(spacing: Theme.SpacingS, name: $"rounds {row + 1}")
                    .PinAt(Anchor.TopLeft, size: new(RowsWidth, CardHeight), offset: new(RowsLeft, -92 - row * (CardHeight * CardScale + Theme.SpacingXS)));
                list.LocalScale = new(CardScale);
                list.AlignChildren(Anchor.Centre);
                view.statusLists.Add(list);
            }

            var hitsRow = root.AddRow(spacing: 0, name: "hits").PinAt(Anchor.BottomLeft, size: new(160, 64), offset: new(RowsLeft + 130, Theme.SpacingS));
            view.hitCountText = hitsRow.AddEmptyText(Theme.CreateTextOnColour(54, Theme.DarkBrown) with { Wraps = false });
            view.totalCountText = hitsRow.AddEmptyText(Theme.CreateTextOnColour(30, Theme.DarkBrown) with { Wraps = false });
            (view.experienceGroup, view.experienceText) = root.AddAmountPill("experience", width: 150);
            view.experienceGroup.PinAt(Anchor.BottomLeft, size: new(150, 44), offset: new(RowsLeft + 290, Theme.SpacingL));

            var bonus = root.AddChild("bonus").PinAt(Anchor.Right, size: new(BonusWidth + Theme.SpacingXL, 478), offset: new(-Theme.SpacingXL, 10));
            bonus.Add<BoxGraphic>(static shape => shape.Style = Theme.Panel);
            view.bonusGlow = bonus.AddChild("glow").FillParent(-9);
            view.bonusGlow.Add<BoxGraphic>(static shape => shape.Style = Theme.SelectionFrame with { CornerRadius = 34, BorderWidth = 8 });
            view.bonusItemCard = bonus.AddItemPresentationCard(new(BonusWidth, 320), new(TextTables.Auction, "quiz_bonus"));
            view.bonusItemCard.PinAt(Anchor.Top, size: new(BonusWidth, 320), offset: new(0, -Theme.SpacingM));
            view.bonusItemDescriptionText = bonus.AddEmptyText(Theme.Message with { FontSize = 18, Align = TextAlign.Centre });
            view.bonusItemDescriptionText.PinAt(Anchor.Bottom, size: new(BonusWidth, 56), offset: new(0, 62));

            // the row has one mark for each right guess that the bonus item requires
            view.bonusProgressMarks = bonus.AddRow(spacing: Theme.SpacingXS, name: "needed")
                .PinAt(Anchor.Bottom, size: new(BonusWidth, MarkSize), offset: new(0, Theme.SpacingL));
            view.bonusProgressMarks.AlignChildren(Anchor.Centre);

            var next = root.AddActionButton(ButtonStyle.Accent,
                new LocalizedText(TextTables.Auction, GO_TO_HAUL_KEY), view.Continue, 320, name: "go on").PressOnEnterKey();
            next.PinAt(Anchor.BottomRight, size: new(BonusWidth + Theme.SpacingXL, Theme.ButtonHeight), offset: new(-Theme.SpacingXL, Theme.SpacingM));
            view.continueButtonText = next.textButton!;
            var transition = root.AddFadeTransition();
            root.Add<UIPage>(page =>
            {
                page.transitions = [transition];
                page.onEnterPage.Add(view.FillView);
            });
        }).Object.Get<UIPage>()!;

        SceneObject Title(string key, Colour colour)
        {
            var sign = root.AddChild(key).PinAt(Anchor.Top, size: new(620, 66), offset: new(0, -Theme.SpacingM));
            sign.Add<BoxGraphic>(shape => shape.Style = Theme.ReachedStop with
            {
                FillColour = colour,
                GradientBottomColour = Colour.Lerp(colour, Colour.Black, 0.15f),
                EdgeColour = Colour.Lerp(colour, Colour.Black, 0.4f),
                CornerRadius = 32,
                EdgeHeight = 6,
            });
            sign.AddText(new LocalizedText(TextTables.Auction, key), Theme.CreateTextOnColour(32, Theme.DarkBrown) with { Wraps = false })
                .FillParent(Theme.SpacingXS);
            return sign;
        }
    }

    static void AddBonusMark(SceneObject row, bool isHit)
    {
        var pip = row.AddChild("pip").SetSize(MarkSize, MarkSize);
        pip.Add<BoxGraphic>(shape => shape.Style = isHit
            ? Theme.RoundSign with { FillColour = Theme.GreenBottom, BorderWidth = 3 }
            : Theme.Slot with { CornerRadius = MarkSize / 2 });
        if (isHit)
            pip.AddIcon("check", 18).PinAt(Anchor.Centre, size: new(18));
    }

    static GuessThePriceRoundStatusContainer AddRoundCard(SceneObject row)
    {
        var root = row.AddChild("guess").SetSize(CardWidth, CardHeight);
        root.Add<CachedUiLayer>();
        var card = root.AddItemCard("find");
        card.PinAt(Anchor.Top, size: ItemCardFactory.SmallCardSize);
        var badge = GuessThePriceRoundStatusContainer.Build(root, withPrice: true);
        badge.PinAt(Anchor.Bottom, size: new(GuessThePriceRoundStatusContainer.BadgeSize + 50, GuessThePriceRoundStatusContainer.BadgeSize + 32));
        badge.itemCells = [card];
        return badge;
    }
}
