namespace Vantor.UI;

partial class GlobalCollectionUnlockedView
{
    const float CardScale = 1.28f, Gap = 26, FirstCard = 0.25f, NextCard = 0.09f, Missing = 0.45f;

    static readonly PooledTemplate<UIItemCard> card = new("collection card", static parent =>
    {
        var one = parent.ItemCard();
        one.Object.Add<CanvasGroup>();
        return one;
    });

    /// <summary>The dark background behind the window.</summary>
    static readonly BoxStyle evening = new() { Fill = Colour.FromHex("1B2440").WithAlpha(0.5f), FillBelow = Colour.FromHex("101830").WithAlpha(0.74f) };

    static readonly BoxStyle[] signs = [.. Enumerable.Range(0, 5).Select(static rarity => HelperConvertAndFormat.GetRarityColor((Rarity)rarity))
        .Select(static colour => new BoxStyle
        {
            Fill = Colour.Lerp(colour, Colour.Black, 0.18f),
            FillBelow = Colour.Lerp(colour, Colour.Black, 0.34f),
            Radius = 24,
            Border = 3,
            BorderColour = Colour.White,
            Gloss = 0.2f,
        })];

    /// <summary>The text that names the rewards for the complete collection.</summary>
    Text rewardsText = null!;

    public static GlobalCollectionUnlockedView Build(SceneObject parent)
    {
        var root = parent.Child("new collections").FillParent();
        return root.Add<GlobalCollectionUnlockedView>(view =>
        {
            var window = root.Child("window").FillParent();
            window.BackgroundPicture("collections");
            // the background takes all taps, so that none reaches the page below
            var background = window.Child("night").FillParent();
            background.Add<BoxGraphic>(static shape => shape.Style = evening);
            background.Add<Button>(button => button.Clicked.Add(view.OnBackgroundTap));
            window.Rays(new(1, 0.86f, 0.5f, 0.3f));
            var content = window.Child("content").FillParent();
            content.Add<TextureLayer>();
            content.Text(new LocalizedText(Texts.Collection, "new_collection"), Theme.TextOnColour(26, Theme.OrangeEdge)).Object
                .PinAt(new(0.5f), new(700, 36), new(0, 244));
            var sign = content.Child("sign").PinAt(new(0.5f), new(620, 84), new(0, 176));
            view.rarityContent = sign.Add<RarityContent>(rarity => rarity.rarityBackground = [.. signs.Select(style =>
            {
                var signBackground = sign.Child("ground").FillParent();
                signBackground.Add<BoxGraphic>(shape => shape.Style = style);
                return signBackground;
            })]);
            view.colectionNameText = sign.Text("", Theme.TextOnColour(38, Theme.Ink) with { Wraps = false });
            view.colectionNameText.Object.FillParent(Theme.SpacingM);
            content.Text(new LocalizedText(Texts.Collection, "new_collection_text"), Theme.TextOnGlass with { Size = 20 }).Object
                .PinAt(new(0.5f), new(900, 32), new(0, 108));
            view.itemCardPrefab = card;
            view.itemsContainer = content.Child("finds").PinAt(new(0.5f), new(10), new(0, -40));
            view.rewardsText = content.Text("", Theme.TextOnGlass with { Size = 20 });
            view.rewardsText.Object.PinAt(new(0.5f), new(900, 32), new(0, -168));
            view.continueButton = content.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.Gains, "continue"), Continue, 260, 64, "continue")
                .PressOnEnter().Object.PinAt(new(0.5f), new(260, 64), new(0, -232));
            view.continueButton.Add<BackButtonUI>(back => back.button = view.continueButton.Get<Button>()!);
            view.skipButton = content.ActionButton(ButtonStyle.Secondary, new LocalizedText(Texts.Auction, "skip"), view.SkipAll, 170, 48, "skip").Object
                .PinAt(new(1, 0), new(170, 48), new(-Theme.SpacingXL, Theme.SpacingXL));
            view.mainButtons = content.Row(row =>
            {
                row.ActionButton(ButtonStyle.Secondary, new LocalizedText(Texts.Gallery, "not_now"), view.AddLater, name: "later");
                row.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.Collection, "collections"), view.GoToCollections);
            }, Theme.SpacingM, name: "ways").PinAt(new(0.5f), new(540, 64), new(0, -232));
            view.groupTransition = root.AddWindowTransition(window, content);
        });
    }

    /// <summary>Shows a collection. The cards of its items appear one after another, and items that the player doesn't have stay dark.</summary>
    public override void FillCollection(string collectionId)
    {
        base.FillCollection(collectionId);
        HelperCore.TriggerAudio(AudioList.UNLOCK_NEW_COLLECTION);
        rewardsText.Content = collectionData!.HasReward()
            ? TextFormat.Fill(StringTables.Get(Texts.Collection, "new_collection_prize"), HelperCore.GetRewardsText(collectionData.rewardsData)) : "";
        var inventory = DataContainers.Get<RuntimePlayerInventoryScriptable>().Data;
        var cardDistance = ItemCardFactory.CellSize.X * CardScale + Gap;
        for (var index = 0; index < Cards.Count; index++)
        {
            var cardObject = Cards[index].Object.PinAt(new(0.5f), ItemCardFactory.CellSize, new(cardDistance * (index - (Cards.Count - 1) / 2f), 0));
            cardObject.Get<CanvasGroup>()!.Alpha = IsOwned(collectionData!.slotsData[index].itemConfigId) ? 1 : Missing;
            World.Tweens.Kill(cardObject);
            cardObject.LocalScale = new(0.01f);
            cardObject.TweenScale(new(CardScale), 0.4f, Ease.BackOut, FirstCard + index * NextCard);
        }

        bool IsOwned(string itemId) => newItemIds.Contains(itemId) || inventory.GetByItemConfigId(itemId) is not null;
    }
}
