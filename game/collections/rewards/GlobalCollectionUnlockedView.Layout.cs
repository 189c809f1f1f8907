namespace Vantor.UI;

partial class GlobalCollectionUnlockedView
{
    const float CardScale = 1.28f, CardGap = 26, FirstCardDelay = 0.25f, SecondsBetweenCards = 0.09f, MissingCardAlpha = 0.45f;

    /// <summary>The position of the buttons. Negative values are below the middle of the screen.</summary>
    const float ButtonHeightAboveMiddle = -232;

    static readonly PooledTemplate<UIItemCard> cardTemplate = new("collection card", static parent =>
    {
        var card = parent.AddItemCard();
        card.Object.Add<CanvasGroup>();
        return card;
    });

    /// <summary>The dark background behind the window.</summary>
    static readonly BoxStyle backgroundStyle =
        new() { FillColour = Colour.FromHex("1B2440").WithAlpha(0.5f), GradientBottomColour = Colour.FromHex("101830").WithAlpha(0.74f) };

    /// <summary>The backgrounds of the collection's name, for each rarity.</summary>
    static readonly BoxStyle[] nameSignStyles = [.. Enumerable.Range(0, 5).Select(static rarity => CreateNameSignStyle((Rarity)rarity))];

    /// <summary>The text that names the rewards for the complete collection.</summary>
    Text rewardsText = null!;

    public static GlobalCollectionUnlockedView Build(SceneObject parent)
    {
        var root = parent.AddChild("new collections").FillParent();
        return root.Add<GlobalCollectionUnlockedView>(view =>
        {
            view.itemCardPrefab = cardTemplate;
            var window = root.AddChild("window").FillParent();
            view.BuildBackground(window);
            var content = window.AddChild("content").FillParent();
            content.Add<CachedUiLayer>();
            view.BuildCollection(content);
            view.BuildContinueButton(content);
            view.BuildSkipButton(content);
            view.BuildMainButtons(content);
            view.groupTransition = root.AddWindowTransition(fadingWindow: window, growingPanel: content);
        });
    }

    static BoxStyle CreateNameSignStyle(Rarity rarity)
    {
        var colour = HelperConvertAndFormat.GetRarityColor(rarity);
        return new()
        {
            FillColour = Colour.Lerp(colour, Colour.Black, 0.18f),
            GradientBottomColour = Colour.Lerp(colour, Colour.Black, 0.34f),
            CornerRadius = 24,
            BorderWidth = 3,
            BorderColour = Colour.White,
            GlossStrength = 0.2f,
        };
    }

    void BuildBackground(SceneObject window)
    {
        window.AddBackgroundPicture("collections");

        // the background takes all taps, so that none reaches the page below
        var background = window.AddChild("night").FillParent();
        background.Add<BoxGraphic>(static shape => shape.Style = backgroundStyle);
        background.Add<Button>(button => button.Clicked.Add(OnBackgroundTap));
        window.AddLightRays(new(1, 0.86f, 0.5f, 0.3f));
    }

    /// <summary>Builds the texts about a new collection, its name on a coloured sign, and the place for the cards of its items.</summary>
    void BuildCollection(SceneObject content)
    {
        // all parts are in the middle of the screen, one below the other. The second number of an offset is the height above the middle
        var smallText = Theme.TextOnGlass with { FontSize = 20 };
        var heading = content.AddText(new LocalizedText(TextTables.Collection, "new_collection"), Theme.CreateTextOnColour(26, Theme.OrangeEdge));
        heading.PinAt(Anchor.Centre, size: new(700, 36), offset: new(0, 244));

        var sign = content.AddChild("sign").PinAt(Anchor.Centre, size: new(620, 84), offset: new(0, 176));
        BuildNameSign(sign);

        var explanation = content.AddText(new LocalizedText(TextTables.Collection, "new_collection_text"), smallText);
        explanation.PinAt(Anchor.Centre, size: new(900, 32), offset: new(0, 108));

        // the cards are placed around the middle of this object
        itemsContainer = content.AddChild("finds").PinAt(Anchor.Centre, size: new(10), offset: new(0, -40));

        rewardsText = content.AddEmptyText(smallText);
        rewardsText.PinAt(Anchor.Centre, size: new(900, 32), offset: new(0, -168));
    }

    /// <summary>Builds the sign with the collection's name. It has a background for each rarity, of which one is visible.</summary>
    void BuildNameSign(SceneObject sign)
    {
        rarityContent = sign.Add<RarityContent>(rarity => rarity.rarityBackground = [.. nameSignStyles.Select(style => AddSignBackground(sign, style))]);
        colectionNameText = sign.AddEmptyText(Theme.CreateTextOnColour(38, Theme.DarkBrown) with { Wraps = false });
        colectionNameText.FillParent(margin: Theme.SpacingM);
    }

    static SceneObject AddSignBackground(SceneObject sign, BoxStyle style)
    {
        var background = sign.AddChild("ground").FillParent();
        background.Add<BoxGraphic>(shape => shape.Style = style);
        return background;
    }

    /// <summary>Builds the button that continues with the next collection. The Enter key and the back key press it, too.</summary>
    void BuildContinueButton(SceneObject content)
    {
        const float width = 260, height = 64;
        var text = new LocalizedText(TextTables.Rewards, "continue");
        continueButton = content.AddActionButton(ButtonStyle.Accent, text, Continue, width, height, name: "continue").PressOnEnterKey().Object;
        continueButton.PinAt(Anchor.Centre, size: new(width, height), offset: new(0, ButtonHeightAboveMiddle));
        continueButton.Add<BackButtonUI>(back => back.button = continueButton.Get<Button>()!);
    }

    void BuildSkipButton(SceneObject content)
    {
        const float width = 170, height = 48;
        var text = new LocalizedText(TextTables.Auction, "skip");
        skipButton = content.AddActionButton(ButtonStyle.Secondary, text, SkipAll, width, height, name: "skip").Object;
        skipButton.PinAt(Anchor.BottomRight, size: new(width, height), offset: new(-Theme.SpacingXL, Theme.SpacingXL));
    }

    /// <summary>Builds the button that opens the collections, and the one that closes the presentation. They take the place of the button that continues.
    /// At present, <see cref="UpdateButtons"/> always hides them.</summary>
    void BuildMainButtons(SceneObject content)
    {
        mainButtons = content.AddRow(spacing: Theme.SpacingM, name: "ways");
        mainButtons.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.Gallery, "not_now"), AddLater, name: "later");
        mainButtons.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Collection, "collections"), GoToCollections);
        mainButtons.PinAt(Anchor.Centre, size: new(540, 64), offset: new(0, ButtonHeightAboveMiddle));
    }

    /// <summary>Shows a collection. The cards of its items appear one after another. Items that the player doesn't have are half transparent.</summary>
    public override void FillCollection(string collectionId)
    {
        base.FillCollection(collectionId);
        HelperCore.TriggerAudio(AudioList.UNLOCK_NEW_COLLECTION);
        rewardsText.Content = GetRewardText(collectionData!);
        for (var index = 0; index < ItemCards.Count; index++)
            ShowCard(index);
    }

    static string GetRewardText(CollectionData collection)
    {
        if (!collection.HasReward())
            return "";

        var text = StringTables.Get(TextTables.Collection, "new_collection_prize");
        return TextFormat.FillPlaceholders(text, HelperCore.GetRewardsText(collection.rewardsData));
    }

    /// <summary>Places the card of an item in the row, and lets it grow after the previous card.</summary>
    void ShowCard(int index)
    {
        var cardDistance = ItemCardFactory.SmallCardSize.X * CardScale + CardGap;
        var middleIndex = (ItemCards.Count - 1) / 2f;
        var card = ItemCards[index].Object;
        card.PinAt(Anchor.Centre, size: ItemCardFactory.SmallCardSize, offset: new(cardDistance * (index - middleIndex), 0));

        var isOwned = IsOwned(collectionData!.slotsData[index].itemConfigId);
        card.Get<CanvasGroup>()!.Alpha = isOwned ? 1 : MissingCardAlpha;
        LetGrow(card, delay: FirstCardDelay + index * SecondsBetweenCards);
    }

    /// <summary>Returns whether the player has the item. An item that has just been received may not be in the storage yet.</summary>
    bool IsOwned(string itemId) => receivedItemIds.Contains(itemId) || GameData.Inventory.GetByItemConfigId(itemId) is not null;

    void LetGrow(SceneObject card, float delay)
    {
        // cards are reused, so this one may still be growing from its last use
        World.Tweens.Kill(card);
        card.LocalScale = new(0.01f);
        card.TweenScale(to: new(CardScale), seconds: 0.4f, Ease.BackOut, delay);
    }
}
