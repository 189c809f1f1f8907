namespace Vantor.UI;

partial class ScoutTradePopup
{
    const float Height = 268, Wide = 250, Suitcase = 285;

    /// <param name="popupRoot">The root of the whole popup. The inventory and the scout's questions are added to it.</param>
    /// <param name="cardRow">The row to which the card of the exchange is added.</param>
    public static ScoutTradePopup Build(SceneObject popupRoot, SceneObject cardRow)
    {
        var card = cardRow.Column(null, Theme.SpacingXS, new Insets(Theme.SpacingM, Theme.SpacingM, Theme.SpacingM, Theme.SpacingL), "swap").SetSize(grow: 1);
        card.AddBackground(Theme.Card with { Shadow = 0 });
        card.SetActive(false);
        return card.Add<ScoutTradePopup>(popup =>
        {
            var row = card.Row(null, Theme.SpacingL, name: "suitcase").SetSize(height: Height);
            var stage = row.Child("stage").SetSize(Wide, Height);
            stage.AddSkyBackground(Wide * 0.7f);
            popup.suitcase = stage.TurningModel("scout_suitcase", Suitcase, turnSpeed: 0);
            // leaves space above the suitcase for its open lid
            popup.suitcase.Margin = 0.27f;
            popup.suitcase.Object.PinAt(new(0.5f), new(Suitcase), new(0, -28));
            var draggingLayer = popupRoot.Child("dragged").FillParent();
            popup.inventory = NewInventory.Build(popupRoot, draggingLayer, TradeSorterSettings.ForSwap,
                new(Texts.Collection, "scout_nothing_to_swap"), ItemListFactory.DraggableCellWithDetails);
            draggingLayer.SetAsLastSibling();
            popup.inventory.Object.SetActive(false);
            popup.slotDropItem = stage.ItemSlot(draggingLayer, popup.inventory.uiItemList.optionalItemScrollView, "into the suitcase");
            popup.slotDropItem.Object.PinAt(new(0.5f), ItemCardFactory.CellSize, new(0, 6));
            popup.slotDropItem.onClick.Add(popup.inventory.PointOut);
            popup.slotDropItem.onClickRemove.Add(popup.RemoveItem);
            var next = row.Column(null, Theme.SpacingXS, name: "what next").SetSize(grow: 1);
            popup.saysText = next.Text("", Theme.Body with { Size = 22, MinSize = 14, Align = TextAlign.Centre });
            popup.saysText.Object.SetSize(height: 46);
            next.Get<ColumnLayout>()!.Alignment = new(0.5f);
            popup.panels = next.Child("panels").SetSize(height: Height - 46 - Theme.SpacingXS);
            popup.BuildPanels(popup.panels);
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
            bringsText = panel.Text("", Theme.Body with { Size = 17, MinSize = 13, Align = TextAlign.Centre });
            Heading(panel, "scout_trade_takes");
            startTimer = panel.Text(Unknown, Theme.Number with { Size = 32, Align = TextAlign.Centre });
            startTradeButton = panel.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Collection, CONTINUE_BUTTON_KEY),
                () => StartTrade().Forget(), name: "swap it").PressOnEnter();
        });
        tradingPanel = Panel("on its way", panel =>
        {
            Heading(panel, "scout_trade_back_in");
            tradingTimer = panel.Timer(200, hasRing: true);
            hurryUpButton = panel.CostButton("", style: ButtonStyle.See, name: "hurry up");
            adHurryUpButton = panel.AdButton("", "Scout~HurryUp");
        });
        collectPanel = Panel("back", panel => openButton =
            panel.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.Collection, "scout_open_parcel"), OpenRewardScreen, name: "open parcel").PressOnEnter());

        SceneObject Panel(string name, Action<SceneObject> buildContent)
        {
            var panel = parent.Column(buildContent, Theme.SpacingS, name: name).FillParent();
            panel.Get<ColumnLayout>()!.Alignment = new(0.5f);
            return panel;
        }

        static void Heading(SceneObject panel, string key) =>
            panel.Text(new LocalizedText(Texts.Collection, key), Theme.Label with { Align = TextAlign.Centre }).Object.SetSize(height: 22);
    }
}
