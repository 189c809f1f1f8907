namespace Vantor;

partial class CollectionItemSelectedMenu
{
    const int MaxSlots = 5;
    const float TopBarHeight = 92, CardWidth = 356, CardHeight = 236, LoreHeight = 232, IconSize = 26;

    /// <summary>The middle of the area to the left of the card, measured from the middle of the screen.</summary>
    const float MiddleBesideCard = -CardWidth / 2;

    /// <summary>The scale of the cards and of the button below the item in a tall window.</summary>
    const float TallWindowEnlargement = 1.5f;

    public static CollectionItemSelectedMenu Build(SceneObject parent, Collection3DController controller)
    {
        var root = parent.AddChild("one find").FillParent();
        return root.Add<CollectionItemSelectedMenu>(menu =>
        {
            menu.collection3DController = controller;
            menu.BuildBackButton(root);
            menu.BuildCard(root);
            menu.BuildLore(root);
            menu.BuildTabs(root);
            menu.BuildContinueButton(root);
            menu.BuildPlaceButton(root);
        });
    }

    /// <summary>Builds the button below the cards, which places the player's own item in the collection.</summary>
    void BuildPlaceButton(SceneObject root)
    {
        placeButton = root.AddActionButton(ButtonStyle.Primary,
            new LocalizedText(TextTables.Collection, "place_yours"), PlaceItem, width: CardWidth).PressOnEnterKey();
        placeButton.PinAt(Anchor.BottomRight, size: new(CardWidth, Theme.ButtonHeight), offset: new(-Theme.SpacingL, Theme.SpacingL));
    }

    void BuildBackButton(SceneObject root)
    {
        var back = root.AddIconButton(ButtonStyle.Accent, "back", Close, size: 56);
        back.Object.PinAt(Anchor.TopLeft, size: new(56), offset: new(Theme.SpacingL, -TopBarHeight - Theme.SpacingS));
        back.Object.Add<BackButtonUI>(backKey => backKey.button = back);
        exitButtonTransition = back.Object.AddFadeInAndOut();
    }

    /// <summary>Builds the tabs for the items of the collection.</summary>
    void BuildTabs(SceneObject root)
    {
        var tabs = root.AddChild("finds").PinAt(Anchor.Bottom, size: new(500, 76), offset: new(MiddleBesideCard, Theme.SpacingL));
        tabGroup = tabs.AddItemTabs(MaxSlots);
        tabGroup.FillParent();
        tabGroupTransition = tabs.AddFadeInAndOut();
    }

    void BuildContinueButton(SceneObject root)
    {
        var continueButton = root.AddActionButton(ButtonStyle.Accent,
            new LocalizedText(TextTables.Collection, "go_on"), ContinueAfterPlacing, width: 260).PressOnEnterKey();
        continueButton.PinAt(Anchor.Bottom, size: new(260, Theme.ButtonHeight), offset: new(MiddleBesideCard, Theme.SpacingXL));

        // in a tall window, the cards are above the item, so the button can be in the middle of the screen
        continueButton.Object.Add<TallWindowShift>(static shift =>
            (shift.Way, shift.Enlargement) = (new(-MiddleBesideCard, 0), TallWindowEnlargement));

        // the back key also continues, because the exit button is hidden meanwhile
        continueButton.Object.Add<BackButtonUI>(backKey => backKey.button = continueButton.button);
        goCityButtonTransition = continueButton.Object.AddFadeInAndOut();
    }

    /// <summary>Builds the item's card, which has the colour of the item's rarity.</summary>
    void BuildCard(SceneObject parent)
    {
        var card = parent.AddCard(Theme.NeutralEdge, new(CardWidth, CardHeight), name: "card")
            .PinAt(Anchor.TopRight, size: new(CardWidth, CardHeight), offset: new(-Theme.SpacingL, -TopBarHeight - Theme.SpacingS));
        card.Add<CachedUiLayer>();
        card.Add<TallWindowShift>(static shift => shift.Enlargement = TallWindowEnlargement);
        itemCard = card.Add<UIItemCard>(itemCard =>
        {
            itemCard.colorRarity = true;
            itemCard.shapeBackground = card.Get<BoxGraphic>()!;
            BuildTexts(card, itemCard);
        });
    }

    /// <summary>Builds the texts about the item: from top to bottom its name, rarity, collection, category and net worth.</summary>
    void BuildTexts(SceneObject card, UIItemCard itemCard)
    {
        const float textWidth = CardWidth - 32;
        itemCard.txtName = card.AddEmptyText(Theme.Heading with { FontSize = 26, Align = TextAlign.Centre, LineHeightFactor = 1.05f });
        itemCard.txtName.PinAt(Anchor.Top, size: new(textWidth, 60), offset: new(0, -Theme.SpacingS));
        itemCard.txtRarity = card.AddEmptyText(Theme.Label with { FontSize = 17, Align = TextAlign.Centre });
        itemCard.txtRarity.PinAt(Anchor.Top, size: new(textWidth, 24), offset: new(0, -74));

        // two lines with an icon at the left
        collectionName = AddLine(card, icon: card.AddIconDisc("collection", Theme.Teal, IconSize), distanceFromTop: 108);
        itemCard.categoryIcon = card.AddEmptyPicture(IconSize);
        itemCard.txtCategory = AddLine(card, icon: itemCard.categoryIcon.Object, distanceFromTop: 142);

        itemNetworth = card.AddEmptyText(Theme.Number with { FontSize = 28, Align = TextAlign.Centre });
        itemNetworth.PinAt(Anchor.Bottom, size: new(textWidth, 40), offset: new(0, Theme.SpacingM));
    }

    /// <summary>Adds a text to the card, to the right of an icon.</summary>
    static Text AddLine(SceneObject card, SceneObject icon, float distanceFromTop)
    {
        icon.PinAt(Anchor.TopLeft, size: new(IconSize), offset: new(Theme.SpacingL, -distanceFromTop));
        var text = card.AddEmptyText(Theme.Body with { FontSize = 16, MinFontSize = 11, Wraps = false });
        text.PinAt(Anchor.TopRight, size: new(CardWidth - 76, 26), offset: new(-Theme.SpacingM, -distanceFromTop));
        return text;
    }

    /// <summary>Builds the card with the item's stories below the item's card. It is hidden at first.</summary>
    void BuildLore(SceneObject parent)
    {
        var distanceFromTop = TopBarHeight + Theme.SpacingS + CardHeight + Theme.SpacingS;
        var card = parent.AddCard(Theme.PaperEdge, new(CardWidth, LoreHeight), name: "lore")
            .PinAt(Anchor.TopRight, size: new(CardWidth, LoreHeight), offset: new(-Theme.SpacingL, -distanceFromTop));
        card.Add<CachedUiLayer>();

        // in a tall window, this card is to the left of the item's card, at the same height
        var distanceToItemCard = CardWidth * TallWindowEnlargement + Theme.SpacingM;
        card.Add<TallWindowShift>(shift => shift.Way = new(-distanceToItemCard, CardHeight + Theme.SpacingS));
        itemLoreView = ItemLoreFactory.BuildLoreView(card, new(CardWidth, LoreHeight));

        // the card grows when it appears
        itemLoreTransition = card.Add<ScaleTransition>(transition =>
        {
            transition.disableGOWhenDone = true;
            transition.movementTime = 0.22f;
            transition.tweenType = Ease.BackOut;
            transition.getEnlargement = () => TallWindowLayer.GetEnlargement(World.Ui);
        });
        itemLoreTransition.SetState(doEnable: false);
    }
}
