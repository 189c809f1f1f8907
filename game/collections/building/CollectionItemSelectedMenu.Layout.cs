namespace Vantor;

partial class CollectionItemSelectedMenu
{
    const float TopBarHeight = 92, CardWidth = 356, CardHeight = 236, LoreHeight = 232, IconSize = 26;

    public static CollectionItemSelectedMenu Build(SceneObject parent, Collection3DController controller)
    {
        var root = parent.AddChild("one find").FillParent();
        return root.Add<CollectionItemSelectedMenu>(menu =>
        {
            menu.collection3DController = controller;
            var back = root.AddIconButton(ButtonStyle.Accent, "back", () => menu.Close(), 56);
            back.Object.PinAt(Anchor.TopLeft, new(56), new(Theme.SpacingL, -TopBarHeight - Theme.SpacingS)).Add<BackButtonUI>(one => one.button = back);
            menu.exitButtonTransition = back.Object.AddFadeInAndOut();
            menu.BuildCard(root);
            menu.BuildLore(root);
            var tabs = root.AddChild("finds").PinAt(Anchor.Bottom, size: new(500, 76), offset: new(-CardWidth / 2, Theme.SpacingL));
            menu.tabGroup = tabs.AddItemTabs(5);
            menu.tabGroup.FillParent();
            menu.tabGroupTransition = tabs.AddFadeInAndOut();
            var continueButton = root.AddActionButton(ButtonStyle.Accent,
                new LocalizedText(TextTables.Collection, "go_on"), menu.GoCity, 260).PressOnEnterKey();
            continueButton.PinAt(Anchor.Bottom, size: new(260, Theme.ButtonHeight), offset: new(-CardWidth / 2, Theme.SpacingXL));

            // lets the back key trigger the "continue" button, because the exit button is hidden while "continue" is visible
            continueButton.Object.Add<BackButtonUI>(one => one.button = continueButton.button);
            menu.goCityButtonTransition = continueButton.Object.AddFadeInAndOut();
            menu.placeButton = root.AddActionButton(ButtonStyle.Primary,
                new LocalizedText(TextTables.Collection, "place_yours"), menu.PlaceItem, CardWidth).PressOnEnterKey();
            menu.placeButton.PinAt(Anchor.BottomRight, size: new(CardWidth, Theme.ButtonHeight), offset: new(-Theme.SpacingL, Theme.SpacingL));
        });
    }

    void BuildCard(SceneObject parent)
    {
        var card = parent.AddCard(Theme.NeutralEdge, new(CardWidth, CardHeight), name: "card")
            .PinAt(Anchor.TopRight, size: new(CardWidth, CardHeight), offset: new(-Theme.SpacingL, -TopBarHeight - Theme.SpacingS));
        card.Add<CachedUiLayer>();
        var frame = card.Get<BoxGraphic>()!;
        var name = card.AddEmptyText(Theme.Heading with { FontSize = 26, Align = TextAlign.Centre, LineHeightFactor = 1.05f });
        name.PinAt(Anchor.Top, size: new(CardWidth - 32, 60), offset: new(0, -Theme.SpacingS));
        var rarity = card.AddEmptyText(Theme.Label with { FontSize = 17, Align = TextAlign.Centre });
        rarity.PinAt(Anchor.Top, size: new(CardWidth - 32, 24), offset: new(0, -74));
        collectionName = Line(card.AddIconDisc("collection", Theme.Teal, IconSize), 108);
        var categoryPicture = card.AddEmptyPicture(IconSize);
        var category = Line(categoryPicture.Object, 142);
        itemNetworth = card.AddEmptyText(Theme.Number with { FontSize = 28, Align = TextAlign.Centre });
        itemNetworth.PinAt(Anchor.Bottom, size: new(CardWidth - 32, 40), offset: new(0, Theme.SpacingM));
        itemCard = card.Add<UIItemCard>(one =>
        {
            one.txtName = name;
            one.txtRarity = rarity;
            one.categoryIcon = categoryPicture;
            one.txtCategory = category;
            one.colorRarity = true;
            one.shapeBackground = frame;
        });

        Text Line(SceneObject icon, float y)
        {
            icon.PinAt(Anchor.TopLeft, size: new(IconSize), offset: new(Theme.SpacingL, -y));
            var text = card.AddEmptyText(Theme.Body with { FontSize = 16, MinFontSize = 11, Wraps = false });
            text.PinAt(Anchor.TopRight, size: new(CardWidth - 76, 26), offset: new(-Theme.SpacingM, -y));
            return text;
        }
    }

    void BuildLore(SceneObject parent)
    {
        var card = parent.AddCard(Theme.PaperEdge, new(CardWidth, LoreHeight), name: "lore")
            .PinAt(Anchor.TopRight, new(CardWidth, LoreHeight), new(-Theme.SpacingL, -TopBarHeight - Theme.SpacingS - CardHeight - Theme.SpacingS));
        card.Add<CachedUiLayer>();
        itemLoreView = ItemLoreFactory.BuildLoreView(card, new(CardWidth, LoreHeight));
        var transition = card.Add<ScaleTransition>(static one =>
        {
            one.disableGOWhenDone = true;
            one.movementTime = 0.22f;
            one.tweenType = Ease.BackOut;
        });
        transition.SetState(false);
        itemLoreTransition = transition;
    }
}
