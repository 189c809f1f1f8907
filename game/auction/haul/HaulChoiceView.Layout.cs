namespace Vantor.UI;

partial class HaulChoiceView
{
    const int MaxItems = 9;
    const float PopupWidth = 880, CardWidth = 250, CardHeight = 250, ItemSize = 78, DealerSize = 310;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("haul_choice").FillParent();
        var view = root.Add<HaulChoiceView>();
        var page = root.AddDialog(new(TextTables.Haul, "choice_title"), view.BuildContent, PopupWidth, view.CancelHaulChoice)
            .ConvertToPage(AuctionPageNames.HaulChoice);

        // the character who buys the items stands beside the window
        var dealer = root.Find("window")!.AddCharacter(CharacterType.DOZAVEVI, ExpressionType.HAPPY, DealerSize, CharacterSize.HALF);
        dealer.PinAt(Anchor.Bottom, size: new(DealerSize), offset: new(-500, 0));

        page.onEnterPage.Add(view.FillView);
        return page;
    }

    /// <summary>Builds the pictures of the items that are being sold, the cost of the auction, and the prices from which the player chooses.</summary>
    void BuildContent(SceneObject panel)
    {
        panel.AddText(new LocalizedText(TextTables.Haul, "choice_text"), Theme.Heading with { FontSize = 22, Align = TextAlign.Centre });
        soldItemPictures = ItemPictureRow.Build(panel, MaxItems, ItemSize);
        auctionCostText = panel.AddEmptyText(Theme.Body with { Align = TextAlign.Centre });

        var cards = panel.AddRow(BuildCards, Theme.SpacingM, name: "cards");
        cards.CentreChildrenHorizontally();
        animation = AddGrowAnimation(cards);
    }

    /// <summary>Builds the cards with the prices that the player can choose: the normal price, a better one after an ad, and a better one for gems.</summary>
    void BuildCards(SceneObject row)
    {
        var sellLabel = new LocalizedText(TextTables.Haul, "sell");
        var normalCard = AddChoiceCard(row, "sc", Theme.GreenEdge, out normalProfit, out normalPercentage, out normalValue);
        normalCard.AddActionButton(ButtonStyle.Primary, sellLabel, ChooseNormal, name: "normal").PressOnEnterKey();

        var adCard = AddChoiceCard(row, "ad_watch", Theme.OrangeEdge, out adProfit, out adPercentage, out adValue);
        adCard.AddAdButton(label: "", AdLocationIds.HaulSale).FillAdButton(ChooseAd, text: StringTables.Get(TextTables.Haul, "sell"));
        adOfferCard = adCard.Parent!;

        var gemCard = AddChoiceCard(row, "hc", Theme.BlueEdge, out hcProfit, out hcPercentage, out hcValue);
        costButtonUI = gemCard.AddCostButton(label: "", style: ButtonStyle.Navigation, name: "hc");
        gemOfferCard = gemCard.Parent!;
    }

    /// <summary>Adds a card with the texts of one price. The caller adds the card's button.</summary>
    static SceneObject AddChoiceCard(SceneObject row, string icon, Colour edge, out Text profit, out Text percentage, out Text value)
    {
        // the card's parent has a fixed size, so that all cards are equally large, whatever text they contain
        var place = row.AddChild(icon).SetSize(CardWidth, CardHeight);
        var card = place.AddCard(edge, size: new(CardWidth, CardHeight)).FillParent();
        card.Add<ColumnLayout>(static column =>
        {
            column.Padding = new Insets(Theme.SpacingM);
            column.Spacing = Theme.SpacingXS;
        });

        card.AddRoundPicture(Icons.Get(icon), size: 70);
        profit = card.AddEmptyText(Theme.Label with { Align = TextAlign.Centre });
        percentage = card.AddEmptyText(Theme.TintedNumber with { Align = TextAlign.Centre });
        value = card.AddEmptyText(Theme.Heading with { Align = TextAlign.Centre });
        return card;
    }

    /// <summary>Adds an animation in which the cards grow to their full size. The returned component starts it.</summary>
    static TriggerAnimator AddGrowAnimation(SceneObject cards)
    {
        const string restState = "rest", growState = "enter";
        const float startScale = 0.86f, addedScale = 0.14f;

        var animator = cards.Add<Animator>()
            .AddState(new(restState))
            .AddState(new(growState, Seconds: 0.3f) { ShowAtProgress = ShowGrowth, NextStateName = restState })
            .AddTransition(restState, growState, static self => self.HasTrigger(growState));
        return cards.Add<TriggerAnimator>(starter =>
        {
            starter.animator = animator;
            starter.triggerAnimationName = growState;
        });

        void ShowGrowth(float progress) => cards.LocalScale = new(startScale + addedScale * Ease.BackOut.GetProgress(progress));
    }
}
