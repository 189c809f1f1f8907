namespace Vantor.UI;

partial class GlobalCollectionUnlockedView
{
    const float CardScale = 1.28f, Gap = 26, FirstCard = 0.25f, NextCard = 0.09f, Missing = 0.45f;

    static readonly Template<UIItemCard> card = new("collection card", static parent =>
    {
        var one = parent.ItemCard();
        one.Object.Add<CanvasGroup>();
        return one;
    });

    /// <summary>The dark background behind the window.</summary>
    static readonly BoxStyle evening = new() { Fill = Colour.FromHex("1B2440").WithAlpha(0.5f), FillBelow = Colour.FromHex("101830").WithAlpha(0.74f) };

    static readonly BoxStyle[] signs = [.. Enumerable.Range(0, 5).Select(static rarity => HelperConvertAndFormat.GetRarityColor((Rarity)rarity))
        .Select(static colour => new BoxStyle { Fill = Colour.Lerp(colour, Colour.Black, 0.18f), FillBelow = Colour.Lerp(colour, Colour.Black, 0.34f), Radius = 24, Border = 3, BorderColour = Colour.White, Gloss = 0.2f })];

    /// <summary>The text that names the rewards for the complete collection.</summary>
    Text prize = null!;

    public static GlobalCollectionUnlockedView Build(SceneObject layer)
    {
        var home = layer.Child("new collections").Filling();
        return home.Add<GlobalCollectionUnlockedView>(view =>
        {
            var window = home.Child("window").Filling();
            window.Art("collections");
            // the background takes all taps, so that none reaches the page below
            var night = window.Child("night").Filling();
            night.Add<Shape>(static shape => shape.Style = evening);
            night.Add<Button>(button => button.Clicked.Add(view.TapBeside));
            window.Rays(new(1, 0.86f, 0.5f, 0.3f));
            var content = window.Child("content").Filling();
            content.Add<Layer>();
            content.Text(new LocalizedText(Texts.Collection, "new_collection"), Theme.OnColour(26, Theme.OrangeEdge)).Object.Pinned(new(0.5f), new(700, 36), new(0, 244));
            var sign = content.Child("sign").Pinned(new(0.5f), new(620, 84), new(0, 176));
            view.rarityContent = sign.Add<RarityContent>(rarity => rarity.rarityBackground = [.. signs.Select(style =>
            {
                var ground = sign.Child("ground").Filling();
                ground.Add<Shape>(shape => shape.Style = style);
                return ground;
            })]);
            view.colectionNameText = sign.Text("", Theme.OnColour(38, Theme.Ink) with { Wraps = false });
            view.colectionNameText.Object.Filling(Theme.Room);
            content.Text(new LocalizedText(Texts.Collection, "new_collection_text"), Theme.OnGlass with { Size = 20 }).Object.Pinned(new(0.5f), new(900, 32), new(0, 108));
            view.itemCardPrefab = card;
            view.itemsContainer = content.Child("finds").Pinned(new(0.5f), new(10), new(0, -40));
            view.prize = content.Text("", Theme.OnGlass with { Size = 20 });
            view.prize.Object.Pinned(new(0.5f), new(900, 32), new(0, -168));
            view.continueButton = content.ActionButton(Style.Go, new LocalizedText(Texts.Gains, "continue"), Continue, 260, 64, "continue").OnEnter().Object.Pinned(new(0.5f), new(260, 64), new(0, -232));
            view.continueButton.Add<BackButtonUI>(back => back.button = view.continueButton.Get<Button>()!);
            view.skipButton = content.ActionButton(Style.Quiet, new LocalizedText(Texts.Auction, "skip"), view.SkipAll, 170, 48, "skip").Object.Pinned(new(1, 0), new(170, 48), new(-Theme.Far, Theme.Far));
            view.mainButtons = content.Row(row =>
            {
                row.ActionButton(Style.Quiet, new LocalizedText(Texts.Gallery, "not_now"), view.AddLater, name: "later");
                row.ActionButton(Style.Go, new LocalizedText(Texts.Collection, "collections"), view.GoToCollections);
            }, Theme.Room, name: "ways").Pinned(new(0.5f), new(540, 64), new(0, -232));
            view.groupTransition = home.Appearing(window, content);
        });
    }

    /// <summary>Shows a collection. The cards of its items appear one after another, and items that the player doesn't have stay dark.</summary>
    public override void FillCollection(string collectionId)
    {
        base.FillCollection(collectionId);
        HelperCore.TriggerAudio(AudioList.UNLOCK_NEW_COLLECTION);
        prize.Content = collectionData!.HasReward() ? TextFormat.Fill(StringTables.Get(Texts.Collection, "new_collection_prize"), HelperCore.GetRewardsText(collectionData.rewardsData)) : "";
        var inventory = Containers.Get<RuntimePlayerInventoryScriptable>().Data;
        var step = ItemCards.CellSize.X * CardScale + Gap;
        for (var index = 0; index < Cards.Count; index++)
        {
            var one = Cards[index].Object.Pinned(new(0.5f), ItemCards.CellSize, new(step * (index - (Cards.Count - 1) / 2f), 0));
            one.Get<CanvasGroup>()!.Alpha = IsOwned(collectionData!.slotsData[index].itemConfigId) ? 1 : Missing;
            World.Tweens.Kill(one);
            one.LocalScale = new(0.01f);
            one.TweenScale(new(CardScale), 0.4f, Ease.BackOut, FirstCard + index * NextCard);
        }

        bool IsOwned(string kind) => found.Contains(kind) || inventory.GetByItemConfigId(kind) is not null;
    }
}
