namespace Vantor;

partial class CollectionItemSelectedMenu
{
    const float TopBar = 92, CardWidth = 356, CardHeight = 236, LoreHeight = 232, SignSize = 26;

    public static CollectionItemSelectedMenu Build(SceneObject parent, Collection3DController controller)
    {
        var root = parent.Child("one find").FillParent();
        return root.Add<CollectionItemSelectedMenu>(menu =>
        {
            menu.collection3DController = controller;
            var back = root.IconButton(ButtonStyle.Go, "back", () => menu.Close(), 56);
            back.Object.PinAt(new(0, 1), new(56), new(Theme.SpacingL, -TopBar - Theme.SpacingS)).Add<BackButtonUI>(one => one.button = back);
            menu.exitButtonTransition = back.Object.Fade();
            menu.BuildCard(root);
            menu.BuildLore(root);
            var tabs = root.Child("finds").PinAt(new(0.5f, 0), new(500, 76), new(-CardWidth / 2, Theme.SpacingL));
            menu.tabGroup = tabs.ItemTabs(5);
            menu.tabGroup.Object.FillParent();
            menu.tabGroupTransition = tabs.Fade();
            var continueButton = root.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.Collection, "go_on"), menu.GoCity, 260).PressOnEnter();
            continueButton.Object.PinAt(new(0.5f, 0), new(260, Theme.ButtonHeight), new(-CardWidth / 2, Theme.SpacingXL));
            // while this button is visible, the back key presses it, because the exit button is hidden
            continueButton.Object.Add<BackButtonUI>(one => one.button = continueButton.button);
            menu.goCityButtonTransition = continueButton.Object.Fade();
            menu.placeButton = root.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Collection, "place_yours"), menu.Place, CardWidth).PressOnEnter();
            menu.placeButton.Object.PinAt(new(1, 0), new(CardWidth, Theme.ButtonHeight), new(-Theme.SpacingL, Theme.SpacingL));
        });
    }

    void BuildCard(SceneObject parent)
    {
        var card = parent.Card(Theme.QuietEdge, new(CardWidth, CardHeight), name: "card")
            .PinAt(new(1, 1), new(CardWidth, CardHeight), new(-Theme.SpacingL, -TopBar - Theme.SpacingS));
        card.Add<TextureLayer>();
        var frame = card.Get<BoxGraphic>()!;
        var name = card.Text("", Theme.Heading with { Size = 26, Align = TextAlign.Centre, LineHeight = 1.05f });
        name.Object.PinAt(new(0.5f, 1), new(CardWidth - 32, 60), new(0, -Theme.SpacingS));
        var rarity = card.Text("", Theme.Label with { Size = 17, Align = TextAlign.Centre });
        rarity.Object.PinAt(new(0.5f, 1), new(CardWidth - 32, 24), new(0, -74));
        collectionName = Line(card.IconDisc("collection", Theme.Teal, SignSize), 108);
        var categoryPicture = card.Picture(null, SignSize);
        var category = Line(categoryPicture.Object, 142);
        itemNetworth = card.Text("", Theme.Number with { Size = 28, Align = TextAlign.Centre });
        itemNetworth.Object.PinAt(new(0.5f, 0), new(CardWidth - 32, 40), new(0, Theme.SpacingM));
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
            icon.PinAt(new(0, 1), new(SignSize), new(Theme.SpacingL, -y));
            var text = card.Text("", Theme.Body with { Size = 16, MinSize = 11, Wraps = false });
            text.Object.PinAt(new(1, 1), new(CardWidth - 76, 26), new(-Theme.SpacingM, -y));
            return text;
        }
    }

    void BuildLore(SceneObject parent)
    {
        var card = parent.Card(Theme.PaperEdge, new(CardWidth, LoreHeight), name: "lore")
            .PinAt(new(1, 1), new(CardWidth, LoreHeight), new(-Theme.SpacingL, -TopBar - Theme.SpacingS - CardHeight - Theme.SpacingS));
        card.Add<TextureLayer>();
        itemLoreView = ItemLoreFactory.Build(card, new(CardWidth, LoreHeight));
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
