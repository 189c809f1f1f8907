namespace Vantor.UI;

partial class GuessThePriceResultsView
{
    const float CardWidth = 150, CardHeight = 234, CardScale = 1.08f, RowsLeft = 300, RowsWidth = 530, BonusWidth = 300, MasterSize = 350, Pip = 30;

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("quiz_results").Filling();
        home.Child("veil").Filling().Add<Shape>(static shape => shape.Style = Theme.CurtainNight with { Fill = Colour.FromHex("3A2B6BC8"), FillBelow = Colour.FromHex("140F30F0") });
        return home.Add<GuessThePriceResultsView>(view =>
        {
            view.showmaster = home.Person(CharacterType.JARROD, size: MasterSize, framing: CharacterSize.HALF);
            view.showmaster.Object.Pinned(Vector2.Zero, new(MasterSize), new(-34, -8));
            view.victoryGroup = Title("quiz_won", Theme.Gold);
            view.defeatGroup = Title("quiz_lost", Theme.Violet);
            for (var row = 0; row < 2; row++)
            {
                var list = home.Row(null, Theme.Space, name: $"rounds {row + 1}").Pinned(new(0, 1), new(RowsWidth, CardHeight), new(RowsLeft, -92 - row * (CardHeight * CardScale + Theme.Gap)));
                list.LocalScale = new(CardScale);
                list.Get<RowGroup>()!.Alignment = new(0.5f, 0.5f);
                list.Get<RowGroup>()!.Stretches = false;
                view.statusLists.Add(list);
            }
            var hits = home.Row(null, 0, name: "hits").Pinned(new(0, 0), new(160, 64), new(RowsLeft + 130, Theme.Space));
            view.hitCountText = hits.Text("", Theme.OnColour(54, Theme.Ink) with { Wraps = false });
            view.totalCountText = hits.Text("", Theme.OnColour(30, Theme.Ink) with { Wraps = false });
            view.experienceText = home.Pill("experience", "", 150);
            view.experienceGroup = view.experienceText.Object.Parent!.Pinned(new(0, 0), new(150, 44), new(RowsLeft + 290, Theme.Wide));

            var bonus = home.Child("bonus").Pinned(new(1, 0.5f), new(BonusWidth + Theme.Far, 478), new(-Theme.Far, 10));
            bonus.Add<Shape>(static shape => shape.Style = Theme.Panel);
            view.bonusGlow = bonus.Child("glow").Filling(-9);
            view.bonusGlow.Add<Shape>(static shape => shape.Style = Theme.Chosen with { Radius = 34, Border = 8 });
            view.bonusItemCard = bonus.ItemShow(new(BonusWidth, 320), new(Texts.Auction, "quiz_bonus"));
            view.bonusItemCard.Object.Pinned(new(0.5f, 1), new(BonusWidth, 320), new(0, -Theme.Room));
            view.bonusItemDescriptionText = bonus.Text("", Theme.Message with { Size = 18, Align = TextAlign.Centre });
            view.bonusItemDescriptionText.Object.Pinned(new(0.5f, 0), new(BonusWidth, 56), new(0, 62));
            // one mark for each right guess that the bonus requires
            view.hits = bonus.Row(null, Theme.Gap, name: "needed").Pinned(new(0.5f, 0), new(BonusWidth, Pip), new(0, Theme.Wide));
            view.hits.Get<RowGroup>()!.Alignment = new(0.5f);
            view.hits.Get<RowGroup>()!.Stretches = false;

            var next = home.ActionButton(Style.Go, new LocalizedText(Texts.Auction, GO_TO_HAUL_KEY), view.Continue, 320, name: "go on").OnEnter();
            next.Object.Pinned(new(1, 0), new(BonusWidth + Theme.Far, Theme.ButtonHeight), new(-Theme.Far, Theme.Room));
            view.continueButtonText = next.textButton!;
            var shown = home.Fading();
            home.Add<UIPage>(page =>
            {
                page.transitions = [shown];
                page.onEnterPage.Add(view.FillView);
            });
        }).Object.Get<UIPage>()!;

        SceneObject Title(string key, Colour colour)
        {
            var sign = home.Child(key).Pinned(new(0.5f, 1), new(620, 66), new(0, -Theme.Room));
            sign.Add<Shape>(shape => shape.Style = Theme.StopReached with { Fill = colour, FillBelow = Colour.Lerp(colour, Colour.Black, 0.15f), EdgeColour = Colour.Lerp(colour, Colour.Black, 0.4f), Radius = 32, Edge = 6 });
            sign.Text(new LocalizedText(Texts.Auction, key), Theme.OnColour(32, Theme.Ink) with { Wraps = false }).Object.Filling(Theme.Gap);
            return sign;
        }
    }

    static void AddPip(SceneObject row, bool isHit)
    {
        var pip = row.Child("pip").Sized(Pip, Pip);
        pip.Add<Shape>(shape => shape.Style = isHit ? Theme.Sign with { Fill = Theme.GreenBelow, Border = 3 } : Theme.Slot with { Radius = Pip / 2 });
        if (isHit)
            pip.Icon("check", 18).Object.Pinned(new(0.5f), new(18));
    }

    static GuessThePriceRoundStatusContainer BuildRound(SceneObject row)
    {
        var home = row.Child("guess").Sized(CardWidth, CardHeight);
        home.Add<Layer>();
        var card = home.ItemCard("find");
        card.Object.Pinned(new(0.5f, 1), ItemCards.CellSize);
        var badge = GuessThePriceRoundStatusContainer.Build(home, withPrice: true);
        badge.Object.Pinned(new(0.5f, 0), new(GuessThePriceRoundStatusContainer.Size + 50, GuessThePriceRoundStatusContainer.Size + 32));
        badge.itemCells = [card];
        return badge;
    }
}
