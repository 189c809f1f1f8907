namespace Vantor.UI;

partial class GuessThePriceResultsView
{
    const float CardWidth = 150, CardHeight = 234, CardScale = 1.08f, RowsLeft = 300, RowsWidth = 530, BonusWidth = 300, MasterSize = 350, Pip = 30;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("quiz_results").FillParent();
        root.Child("veil").FillParent().Add<BoxGraphic>(static shape =>
            shape.Style = Theme.CurtainNight with { Fill = Colour.FromHex("3A2B6BC8"), FillBelow = Colour.FromHex("140F30F0") });
        return root.Add<GuessThePriceResultsView>(view =>
        {
            view.showmaster = root.Person(CharacterType.JARROD, size: MasterSize, framing: CharacterSize.HALF);
            view.showmaster.Object.PinAt(Vector2.Zero, new(MasterSize), new(-34, -8));
            view.victoryGroup = Title("quiz_won", Theme.Gold);
            view.defeatGroup = Title("quiz_lost", Theme.Violet);
            for (var row = 0; row < 2; row++)
            {
                var list = root.Row(null, Theme.SpacingS, name: $"rounds {row + 1}")
                    .PinAt(new(0, 1), new(RowsWidth, CardHeight), new(RowsLeft, -92 - row * (CardHeight * CardScale + Theme.SpacingXS)));
                list.LocalScale = new(CardScale);
                list.Get<RowLayout>()!.Alignment = new(0.5f, 0.5f);
                list.Get<RowLayout>()!.StretchesChildren = false;
                view.statusLists.Add(list);
            }
            var hitsRow = root.Row(null, 0, name: "hits").PinAt(new(0, 0), new(160, 64), new(RowsLeft + 130, Theme.SpacingS));
            view.hitCountText = hitsRow.Text("", Theme.TextOnColour(54, Theme.Ink) with { Wraps = false });
            view.totalCountText = hitsRow.Text("", Theme.TextOnColour(30, Theme.Ink) with { Wraps = false });
            view.experienceText = root.Pill("experience", "", 150);
            view.experienceGroup = view.experienceText.Object.Parent!.PinAt(new(0, 0), new(150, 44), new(RowsLeft + 290, Theme.SpacingL));

            var bonus = root.Child("bonus").PinAt(new(1, 0.5f), new(BonusWidth + Theme.SpacingXL, 478), new(-Theme.SpacingXL, 10));
            bonus.Add<BoxGraphic>(static shape => shape.Style = Theme.Panel);
            view.bonusGlow = bonus.Child("glow").FillParent(-9);
            view.bonusGlow.Add<BoxGraphic>(static shape => shape.Style = Theme.SelectionFrame with { Radius = 34, Border = 8 });
            view.bonusItemCard = bonus.ItemPresentationCard(new(BonusWidth, 320), new(Texts.Auction, "quiz_bonus"));
            view.bonusItemCard.Object.PinAt(new(0.5f, 1), new(BonusWidth, 320), new(0, -Theme.SpacingM));
            view.bonusItemDescriptionText = bonus.Text("", Theme.Message with { Size = 18, Align = TextAlign.Centre });
            view.bonusItemDescriptionText.Object.PinAt(new(0.5f, 0), new(BonusWidth, 56), new(0, 62));
            // the row has one mark for each right guess that the bonus item requires
            view.bonusMarks = bonus.Row(null, Theme.SpacingXS, name: "needed").PinAt(new(0.5f, 0), new(BonusWidth, Pip), new(0, Theme.SpacingL));
            view.bonusMarks.Get<RowLayout>()!.Alignment = new(0.5f);
            view.bonusMarks.Get<RowLayout>()!.StretchesChildren = false;

            var next = root.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.Auction, GO_TO_HAUL_KEY), view.Continue, 320, name: "go on").PressOnEnter();
            next.Object.PinAt(new(1, 0), new(BonusWidth + Theme.SpacingXL, Theme.ButtonHeight), new(-Theme.SpacingXL, Theme.SpacingM));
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
            var sign = root.Child(key).PinAt(new(0.5f, 1), new(620, 66), new(0, -Theme.SpacingM));
            sign.Add<BoxGraphic>(shape => shape.Style = Theme.StopReached with
            {
                Fill = colour,
                FillBelow = Colour.Lerp(colour, Colour.Black, 0.15f),
                EdgeColour = Colour.Lerp(colour, Colour.Black, 0.4f),
                Radius = 32,
                Edge = 6,
            });
            sign.Text(new LocalizedText(Texts.Auction, key), Theme.TextOnColour(32, Theme.Ink) with { Wraps = false }).Object.FillParent(Theme.SpacingXS);
            return sign;
        }
    }

    static void AddPip(SceneObject row, bool isHit)
    {
        var pip = row.Child("pip").SetSize(Pip, Pip);
        pip.Add<BoxGraphic>(shape => shape.Style = isHit ? Theme.Sign with { Fill = Theme.GreenBelow, Border = 3 } : Theme.Slot with { Radius = Pip / 2 });
        if (isHit)
            pip.Icon("check", 18).Object.PinAt(new(0.5f), new(18));
    }

    static GuessThePriceRoundStatusContainer BuildRound(SceneObject row)
    {
        var root = row.Child("guess").SetSize(CardWidth, CardHeight);
        root.Add<TextureLayer>();
        var card = root.ItemCard("find");
        card.Object.PinAt(new(0.5f, 1), ItemCardFactory.CellSize);
        var badge = GuessThePriceRoundStatusContainer.Build(root, withPrice: true);
        badge.Object.PinAt(new(0.5f, 0), new(GuessThePriceRoundStatusContainer.Size + 50, GuessThePriceRoundStatusContainer.Size + 32));
        badge.itemCells = [card];
        return badge;
    }
}
