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

    /// <summary>Builds the cards with the prices that the player can choose.</summary>
    void BuildCards(SceneObject row)
    {
        BuildNormalPriceCard(row);
        BuildAdCard(row);
        BuildGemCard(row);
    }

    void BuildNormalPriceCard(SceneObject row)
    {
        const string coinIcon = "sc";
        var card = AddChoiceCard(row, coinIcon, Theme.GreenEdge);
        (normalProfit, normalPercentage, normalValue) = AddPriceTexts(card);
        card.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Haul, "sell"), ChooseNormal, name: "normal").PressOnEnterKey();
    }

    /// <summary>Builds the card with a better price, which the player gets after watching an ad.</summary>
    void BuildAdCard(SceneObject row)
    {
        var card = AddChoiceCard(row, icon: "ad_watch", Theme.OrangeEdge);
        (adProfit, adPercentage, adValue) = AddPriceTexts(card);
        card.AddAdButton(label: "", AdLocationIds.HaulSale).FillAdButton(ChooseAd, text: StringTables.Get(TextTables.Haul, "sell"));
        adOfferCard = card.Parent!;
    }

    /// <summary>Builds the card with a better price, for which the player pays gems.</summary>
    void BuildGemCard(SceneObject row)
    {
        const string gemIcon = "hc";
        var card = AddChoiceCard(row, gemIcon, Theme.BlueEdge);
        (hcProfit, hcPercentage, hcValue) = AddPriceTexts(card);
        costButtonUI = card.AddCostButton(label: "", style: ButtonStyle.Navigation, name: "hc");
        gemOfferCard = card.Parent!;
    }

    /// <summary>Adds a card with a picture at its top.</summary>
    static SceneObject AddChoiceCard(SceneObject row, string icon, Colour edge)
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
        return card;
    }

    /// <summary>Adds the texts that a card shows about its price: a label, the percentage of the full price, and the amount of coins.</summary>
    static (Text Label, Text Percentage, Text Coins) AddPriceTexts(SceneObject card)
    {
        var label = card.AddEmptyText(Theme.Label with { Align = TextAlign.Centre });
        var percentage = card.AddEmptyText(Theme.TintedNumber with { Align = TextAlign.Centre });
        var coins = card.AddEmptyText(Theme.Heading with { Align = TextAlign.Centre });
        return (label, percentage, coins);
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
