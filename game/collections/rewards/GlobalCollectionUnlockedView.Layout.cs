namespace Vantor.UI;

partial class GlobalCollectionUnlockedView
{
    const float CardScale = 1.28f, CardGap = 26, FirstCardDelay = 0.25f, SecondsBetweenCards = 0.09f, MissingCardAlpha = 0.45f;

    static readonly PooledTemplate<UIItemCard> cardTemplate = new("collection card", static parent =>
    {
        var one = parent.AddItemCard();
        one.Object.Add<CanvasGroup>();
        return one;
    });

    /// <summary>The dark background behind the window.</summary>
    static readonly BoxStyle backgroundStyle =
        new() { FillColour = Colour.FromHex("1B2440").WithAlpha(0.5f), GradientBottomColour = Colour.FromHex("101830").WithAlpha(0.74f) };

    static readonly BoxStyle[] nameSignStyles = [.. Enumerable.Range(0, 5).Select(static rarity => HelperConvertAndFormat.GetRarityColor((Rarity)rarity))
        .Select(static colour => new BoxStyle
        {
            FillColour = Colour.Lerp(colour, Colour.Black, 0.18f),
            GradientBottomColour = Colour.Lerp(colour, Colour.Black, 0.34f),
            CornerRadius = 24,
            BorderWidth = 3,
            BorderColour = Colour.White,
            GlossStrength = 0.2f,
        })];

    /// <summary>The text that names the rewards for the complete collection.</summary>
    Text rewardsText = null!;

    public static GlobalCollectionUnlockedView Build(SceneObject parent)
    {
        var root = parent.AddChild("new collections").FillParent();
        return root.Add<GlobalCollectionUnlockedView>(view =>
        {
            var window = root.AddChild("window").FillParent();
            window.AddBackgroundPicture("collections");

            // the background takes all taps, so that none reaches the page below
            var background = window.AddChild("night").FillParent();
            background.Add<BoxGraphic>(static shape => shape.Style = backgroundStyle);
            background.Add<Button>(button => button.Clicked.Add(view.OnBackgroundTap));
            window.AddLightRays(new(1, 0.86f, 0.5f, 0.3f));
            var content = window.AddChild("content").FillParent();
            content.Add<CachedUiLayer>();
            content.AddText(new LocalizedText(TextTables.Collection, "new_collection"), Theme.CreateTextOnColour(26, Theme.OrangeEdge))
                .PinAt(Anchor.Centre, size: new(700, 36), offset: new(0, 244));
            var sign = content.AddChild("sign").PinAt(Anchor.Centre, size: new(620, 84), offset: new(0, 176));
            view.rarityContent = sign.Add<RarityContent>(rarity => rarity.rarityBackground = [.. nameSignStyles.Select(style =>
            {
                var signBackground = sign.AddChild("ground").FillParent();
                signBackground.Add<BoxGraphic>(shape => shape.Style = style);
                return signBackground;
            })]);
            view.colectionNameText = sign.AddEmptyText(Theme.CreateTextOnColour(38, Theme.DarkBrown) with { Wraps = false });
            view.colectionNameText.FillParent(Theme.SpacingM);
            content.AddText(new LocalizedText(TextTables.Collection, "new_collection_text"), Theme.TextOnGlass with { FontSize = 20 })
                .PinAt(Anchor.Centre, size: new(900, 32), offset: new(0, 108));
            view.itemCardPrefab = cardTemplate;
            view.itemsContainer = content.AddChild("finds").PinAt(Anchor.Centre, size: new(10), offset: new(0, -40));
            view.rewardsText = content.AddEmptyText(Theme.TextOnGlass with { FontSize = 20 });
            view.rewardsText.PinAt(Anchor.Centre, size: new(900, 32), offset: new(0, -168));
            view.continueButton = content.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Rewards, "continue"), Continue, 260, 64, "continue")
                .PressOnEnterKey().Object.PinAt(Anchor.Centre, size: new(260, 64), offset: new(0, -232));
            view.continueButton.Add<BackButtonUI>(back => back.button = view.continueButton.Get<Button>()!);
            view.skipButton = content.AddActionButton(ButtonStyle.Secondary,
                new LocalizedText(TextTables.Auction, "skip"), view.SkipAll, 170, 48, "skip").Object
                .PinAt(Anchor.BottomRight, size: new(170, 48), offset: new(-Theme.SpacingXL, Theme.SpacingXL));
            view.mainButtons = content.AddRow(row =>
            {
                row.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.Gallery, "not_now"), view.AddLater, name: "later");
                row.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Collection, "collections"), view.GoToCollections);
            }, Theme.SpacingM, name: "ways").PinAt(Anchor.Centre, size: new(540, 64), offset: new(0, -232));
            view.groupTransition = root.AddWindowTransition(window, content);
        });
    }

    /// <summary>Shows a collection. The cards of its items appear one after another. Items that the player doesn't have are half transparent.</summary>
    public override void FillCollection(string collectionId)
    {
        base.FillCollection(collectionId);
        HelperCore.TriggerAudio(AudioList.UNLOCK_NEW_COLLECTION);
        rewardsText.Content = collectionData!.HasReward()
            ? TextFormat.FillPlaceholders(StringTables.Get(TextTables.Collection, "new_collection_prize"),
                HelperCore.GetRewardsText(collectionData.rewardsData)) : "";
        var inventory = GameData.Inventory;
        var cardDistance = ItemCardFactory.SmallCardSize.X * CardScale + CardGap;
        for (var index = 0; index < ItemCards.Count; index++)
        {
            var cardObject = ItemCards[index].Object.PinAt(Anchor.Centre, size: ItemCardFactory.SmallCardSize,
                offset: new(cardDistance * (index - (ItemCards.Count - 1) / 2f), 0));
            cardObject.Get<CanvasGroup>()!.Alpha = IsOwned(collectionData!.slotsData[index].itemConfigId) ? 1 : MissingCardAlpha;
            World.Tweens.Kill(cardObject);
            cardObject.LocalScale = new(0.01f);
            cardObject.TweenScale(new(CardScale), 0.4f, Ease.BackOut, FirstCardDelay + index * SecondsBetweenCards);
        }

        bool IsOwned(string itemId) => newItemIds.Contains(itemId) || inventory.GetByItemConfigId(itemId) is not null;
    }
}
