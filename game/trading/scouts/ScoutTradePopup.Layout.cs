namespace Vantor.UI;

partial class ScoutTradePopup
{
    const float ContentHeight = 268, SuitcaseAreaWidth = 250, SuitcaseSize = 285;

    /// <param name="popupRoot">The root of the whole popup. The inventory and the scout's questions are added to it.</param>
    /// <param name="cardRow">The row to which the card of the exchange is added.</param>
    public static ScoutTradePopup Build(SceneObject popupRoot, SceneObject cardRow)
    {
        var cardPadding = new Insets(Theme.SpacingM, Theme.SpacingM, Theme.SpacingM, Theme.SpacingL);
        var card = cardRow.AddColumn(spacing: Theme.SpacingXS, padding: cardPadding, name: "swap").SetSize(grow: 1);
        card.AddBackground(Theme.Card with { ShadowWidth = 0 });
        card.SetActive(false);
        return card.Add<ScoutTradePopup>(popup =>
        {
            var row = card.AddRow(spacing: Theme.SpacingL, name: "suitcase").SetSize(height: ContentHeight);
            var stage = row.AddChild("stage").SetSize(SuitcaseAreaWidth, ContentHeight);
            stage.AddSkyBackground(SuitcaseAreaWidth * 0.7f);
            popup.suitcase = stage.AddSwingingModel("scout_suitcase", SuitcaseSize, swingDegreesPerSecond: 0);

            // leaves space above the suitcase for its open lid
            popup.suitcase.Margin = 0.27f;
            popup.suitcase.PinAt(Anchor.Centre, size: new(SuitcaseSize), offset: new(0, -28));
            var draggingLayer = popupRoot.AddChild("dragged").FillParent();
            popup.inventory = NewInventory.Build(popupRoot, draggingLayer, TradeItemListSettings.ScoutExchangeListSettings,
                new(TextTables.Collection, "scout_nothing_to_swap"), ItemListFactory.DraggableCellWithDetailsTemplate);
            draggingLayer.SetAsLastSibling();
            popup.inventory.Object.SetActive(false);
            popup.slotDropItem = stage.AddItemSlot(draggingLayer, popup.inventory.uiItemList.optionalItemScrollView, "into the suitcase");
            popup.slotDropItem.PinAt(Anchor.Centre, size: ItemCardFactory.SmallCardSize, offset: new(0, 6));
            popup.slotDropItem.onClick.Add(popup.inventory.OpenOrHighlight);
            popup.slotDropItem.onClickRemove.Add(popup.RemoveItem);
            var next = row.AddColumn(spacing: Theme.SpacingXS, name: "what next").SetSize(grow: 1);
            popup.scoutText = next.AddEmptyText(Theme.Body with { FontSize = 22, MinFontSize = 14, Align = TextAlign.Centre });
            popup.scoutText.Object.SetSize(height: 46);
            next.CentreChildrenVertically();
            popup.panelArea = next.AddChild("panels").SetSize(height: ContentHeight - 46 - Theme.SpacingXS);
            popup.BuildPanels(popup.panelArea);
            ItemToSlotByClick.Build(popupRoot, popup.inventory,
                () => popup.slotDropItem is { IsFree: true } free && popup.State == ScoutTradeState.IDLE ? free : null);
            popup.rewardPopup = ScoutRewardPopup.Build(popupRoot, popup);
            (popup.scoutDialog, popup.dialogTransition, popup.dialogCharacter) = ScoutDialog.Build(popupRoot);
            popup.itemInfoView = ItemFullView.Build(popupRoot);
        });
    }

    void BuildPanels(SceneObject parent)
    {
        startPanel = Panel("start", panel =>
        {
            possibleValueText = panel.AddEmptyText(Theme.Body with { FontSize = 17, MinFontSize = 13, Align = TextAlign.Centre });
            Heading(panel, "scout_trade_takes");
            startTimer = panel.AddText(UnknownText, Theme.Number with { FontSize = 32, Align = TextAlign.Centre });
            startTradeButton = panel.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Collection, CONTINUE_BUTTON_KEY),
                () => StartTrade().Forget(), name: "swap it").PressOnEnterKey();
        });
        tradingPanel = Panel("on its way", panel =>
        {
            Heading(panel, "scout_trade_back_in");
            tradingTimer = panel.AddTimer(width: 200, hasRing: true);
            hurryUpButton = panel.AddCostButton("", style: ButtonStyle.Navigation, name: "hurry up");
            adHurryUpButton = panel.AddAdButton("", "Scout~HurryUp");
        });
        collectPanel = Panel("back", panel => openParcelButton =
            panel.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Collection, "scout_open_parcel"), OpenRewardScreen, name: "open parcel")
                .PressOnEnterKey());

        SceneObject Panel(string name, Action<SceneObject> buildContent)
        {
            var panel = parent.AddColumn(buildContent, Theme.SpacingS, name: name).FillParent();
            panel.CentreChildrenVertically();
            return panel;
        }

        static void Heading(SceneObject panel, string key) =>
            panel.AddText(new LocalizedText(TextTables.Collection, key), Theme.Label with { Align = TextAlign.Centre }).Object.SetSize(height: 22);
    }
}
