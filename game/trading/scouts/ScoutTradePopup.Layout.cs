namespace Vantor.UI;

partial class ScoutTradePopup
{
    const float ContentHeight = 268, SuitcaseAreaWidth = 250, SuitcaseSize = 285, PorterSize = 250, ItemSize = 130, GroundHeight = 96;

    /// <summary>Builds the card of the exchange, which is a part of the scout's popup.</summary>
    /// <param name="popupRoot">The root of the scout's popup. The inventory and the scout's questions are added to it.</param>
    /// <param name="cardRow">The row to which the card is added.</param>
    public static ScoutTradePopup Build(SceneObject popupRoot, SceneObject cardRow)
    {
        var cardPadding = new Insets(Theme.SpacingM, Theme.SpacingM, Theme.SpacingM, Theme.SpacingL);
        var root = cardRow.AddColumn(spacing: Theme.SpacingXS, padding: cardPadding, name: "swap").SetSize(grow: 1);
        root.AddBackground(Theme.Card with { ShadowWidth = 0 });

        // hidden until the scout's popup offers an exchange
        root.SetActive(false);
        return root.Add<ScoutTradePopup>(card =>
        {
            var row = root.AddRow(spacing: Theme.SpacingL, name: "suitcase").SetSize(height: ContentHeight);
            card.BuildSuitcase(popupRoot, row);
            card.BuildExchangeState(row);

            // a tap on an item in the inventory puts it into the suitcase. The text about this appears in the sky above the item's card
            var itemToSlot = ItemToSlotByClick.Build(popupRoot, card.inventory, card.GetFreeSlot);
            itemToSlot.addedMessageHeight = 1.04f;
            itemToSlot.addedMessageRise = 20;

            card.BuildQuestionsAndDetails(popupRoot);
        });
    }

    /// <summary>Builds what opens in front of the card: the new item, the scout's questions, and the details of an item.</summary>
    void BuildQuestionsAndDetails(SceneObject popupRoot)
    {
        rewardPopup = ScoutRewardPopup.Build(popupRoot, tradePopup: this);
        (scoutDialog, dialogTransition, dialogCharacter) = ScoutDialog.Build(popupRoot);
        itemInfoView = ItemFullView.Build(popupRoot);
    }

    /// <summary>Builds the suitcase with the slot for the player's item, and the inventory from which the player chooses it.</summary>
    void BuildSuitcase(SceneObject popupRoot, SceneObject row)
    {
        var stage = row.AddChild("stage").SetSize(SuitcaseAreaWidth, ContentHeight);
        stage.AddSkyBackground(pictureWidth: SuitcaseAreaWidth * 0.7f);
        AddGround(stage);
        AddPorterModel(stage);
        AddSuitcaseModel(stage);
        var draggingLayer = BuildInventory(popupRoot);

        // the slot lies over the open suitcase
        slotDropItem = stage.AddItemSlot(draggingLayer, inventory.uiItemList.optionalItemScrollView, "into the suitcase");
        slotDropItem.PinAt(Anchor.Centre, size: ItemCardFactory.SmallCardSize, offset: new(0, 6));
        slotDropItem.onClick.Add(inventory.OpenOrHighlight);
        slotDropItem.onClickRemove.Add(TakeItemBack);

        // shows the item that is put into the suitcase, or comes out of the parcel. SetMovingItem chooses its model
        movingItem = stage.AddSwingingModel("", ItemSize, swingDegreesPerSecond: 0);
        movingItem.PinAt(Anchor.Centre, size: new(ItemSize));
        movingItem.Object.SetActive(false);
    }

    /// <summary>Adds the ground in the lower part of the picture. Its lower corners are as round as those of the sky.</summary>
    static void AddGround(SceneObject stage)
    {
        var visibleArea = stage.AddChild("ground").PinAt(Anchor.Bottom, size: new(SuitcaseAreaWidth, GroundHeight));
        visibleArea.Add<ClipMask>();
        visibleArea.AddChild("sand").PinAt(Anchor.Bottom, size: new(SuitcaseAreaWidth, ContentHeight))
            .AddBackground(Theme.SkyBackground with { FillColour = Colour.FromHex("F3E3C4"), GradientBottomColour = Colour.FromHex("D9BE92") });
    }

    /// <summary>Adds the porter, who walks through the picture from one edge to the other. He is so near that his head is above it.</summary>
    void AddPorterModel(SceneObject stage)
    {
        var visibleArea = stage.AddChild("way").FillParent();
        visibleArea.Add<ClipMask>();
        porter = visibleArea.AddSwingingModel("scout_porter", PorterSize, swingDegreesPerSecond: 0);
        porter.PinAt(Anchor.Centre, size: new(PorterSize));

        // a model normally fills its picture in each state. The porter must keep his size when he bends down, so it only depends on his normal state
        const string normalState = "";
        porter.FillingStateName = normalState;
        porter.Object.SetActive(false);
    }

    /// <summary>Builds the inventory, which is hidden at first. Returns the parent for an item that the player drags.</summary>
    SceneObject BuildInventory(SceneObject popupRoot)
    {
        var draggingLayer = popupRoot.AddChild("dragged").FillParent();
        inventory = NewInventory.Build(popupRoot, draggingLayer, TradeItemListSettings.ScoutExchangeListSettings,
            new(TextTables.Collection, "scout_nothing_to_swap"), ItemListFactory.DraggableCellWithDetailsTemplate);
        inventory.Object.SetActive(false);

        inventory.OnItemChangeSlotEvent += _ => OnItemMoved();

        // draws dragged items in front of the inventory
        draggingLayer.SetAsLastSibling();
        return draggingLayer;
    }

    /// <summary>Adds the suitcase, a 3D model that stands still. Its object later shows the clock and the parcel.</summary>
    void AddSuitcaseModel(SceneObject stage)
    {
        var visibleArea = stage.AddChild("luggage").FillParent();
        visibleArea.Add<ClipMask>();
        stageModel = visibleArea.AddSwingingModel("scout_suitcase", SuitcaseSize, swingDegreesPerSecond: 0);
        stageModel.PinAt(Anchor.Centre, size: new(SuitcaseSize));
        PlaceModel(stageModel, suitcasePlace);

        // leaves space above the suitcase for its open lid
        stageModel.Margin = 0.27f;
    }

    /// <summary>Returns the slot in the suitcase if the player can put an item into it, otherwise null.</summary>
    SlotDropItem? GetFreeSlot() => slotDropItem.IsFree && State == ScoutTradeState.IDLE ? slotDropItem : null;

    /// <summary>Builds the scout's words, and a panel for each state of the exchange. Only one of the panels is shown.</summary>
    void BuildExchangeState(SceneObject row)
    {
        const float textHeight = 46;
        var column = row.AddColumn(spacing: Theme.SpacingXS, name: "what next").SetSize(grow: 1).CentreChildrenVertically();
        scoutText = column.AddEmptyText(Theme.Body with { FontSize = 22, MinFontSize = 14, Align = TextAlign.Centre });
        scoutText.Object.SetSize(height: textHeight);

        panelArea = column.AddChild("panels").SetSize(height: ContentHeight - textHeight - Theme.SpacingXS);
        startPanel = AddPanel("start", BuildStartPanel);
        tradingPanel = AddPanel("on its way", BuildTradingPanel);
        collectPanel = AddPanel("back", BuildCollectPanel);
    }

    SceneObject AddPanel(string name, Action<SceneObject> buildContent)
    {
        var panel = panelArea.AddColumn(buildContent, Theme.SpacingS, name: name).FillParent();
        panel.CentreChildrenVertically();
        return panel;
    }

    /// <summary>Builds the panel that is shown when the player has put an item into the suitcase.</summary>
    void BuildStartPanel(SceneObject panel)
    {
        possibleValueText = panel.AddEmptyText(Theme.Body with { FontSize = 17, MinFontSize = 13, Align = TextAlign.Centre });
        AddHeading(panel, "scout_trade_takes");
        startTimer = panel.AddText(UnknownText, Theme.Number with { FontSize = 32, Align = TextAlign.Centre });
        startTradeButton = panel.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Collection, CONTINUE_BUTTON_KEY),
            () => StartTrade().Forget(), name: "swap it").PressOnEnterKey();
    }

    /// <summary>Builds the panel that is shown while the exchange is running.</summary>
    void BuildTradingPanel(SceneObject panel)
    {
        AddHeading(panel, "scout_trade_back_in");
        tradingTimer = panel.AddTimer(width: 200, hasRing: true);
        hurryUpButton = panel.AddCostButton(label: "", style: ButtonStyle.Navigation, name: "hurry up");
        adHurryUpButton = panel.AddAdButton(label: "", adLocation: "Scout~HurryUp");
    }

    /// <summary>Builds the panel that is shown when the new item has arrived.</summary>
    void BuildCollectPanel(SceneObject panel) => openParcelButton = panel.AddActionButton(ButtonStyle.Accent,
        new LocalizedText(TextTables.Collection, "scout_open_parcel"), OpenRewardScreen, name: "open parcel").PressOnEnterKey();

    static void AddHeading(SceneObject panel, string textKey) =>
        panel.AddText(new LocalizedText(TextTables.Collection, textKey), Theme.Label with { Align = TextAlign.Centre }).Object.SetSize(height: 22);
}
