namespace Vantor.UI;

partial class ScoutTradePopup
{
    const float Height = 268, Wide = 250, Suitcase = 285;

    /// <param name="home">The whole popup: parent of the inventory and of the scout's questions.</param>
    public static ScoutTradePopup Build(SceneObject home, SceneObject errands)
    {
        var side = errands.Column(null, Theme.SpacingXS, new Insets(Theme.SpacingM, Theme.SpacingM, Theme.SpacingM, Theme.SpacingL), "swap").SetSize(grow: 1);
        side.AddBackground(Theme.Card with { Shadow = 0 });
        side.SetActive(false);
        return side.Add<ScoutTradePopup>(popup =>
        {
            var row = side.Row(null, Theme.SpacingL, name: "suitcase").SetSize(height: Height);
            var stage = row.Child("stage").SetSize(Wide, Height);
            stage.AddSkyBackground(Wide * 0.7f);
            popup.suitcase = stage.TurningModel("scout_suitcase", Suitcase, turnSpeed: 0);
            // leaves space for the open lid
            popup.suitcase.Margin = 0.27f;
            popup.suitcase.Object.PinAt(new(0.5f), new(Suitcase), new(0, -28));
            var above = home.Child("dragged").FillParent();
            popup.inventory = NewInventory.Build(home, above, TradeSorterSettings.ForSwap,
                new(Texts.Collection, "scout_nothing_to_swap"), ItemListFactory.DraggableCellWithDetails);
            above.SetAsLastSibling();
            popup.inventory.Object.SetActive(false);
            popup.slotDropItem = stage.ItemSlot(above, popup.inventory.uiItemList.optionalItemScrollView, "into the suitcase");
            popup.slotDropItem.Object.PinAt(new(0.5f), ItemCardFactory.CellSize, new(0, 6));
            popup.slotDropItem.onClick.Add(popup.inventory.PointOut);
            popup.slotDropItem.onClickRemove.Add(popup.RemoveItem);
            var next = row.Column(null, Theme.SpacingXS, name: "what next").SetSize(grow: 1);
            popup.saysText = next.Text("", Theme.Body with { Size = 22, MinSize = 14, Align = TextAlign.Centre });
            popup.saysText.Object.SetSize(height: 46);
            next.Get<ColumnLayout>()!.Alignment = new(0.5f);
            popup.panels = next.Child("panels").SetSize(height: Height - 46 - Theme.SpacingXS);
            popup.BuildPanels(popup.panels);
            ItemToSlotByClick.Build(home, popup.inventory,
                () => popup.slotDropItem is { IsFree: true } free && popup.State == ScoutTradeState.IDLE ? free : null);
            popup.rewardPopup = ScoutRewardPopup.Build(home, popup);
            (popup.scoutDialog, popup.dialogTransition, popup.dialogCharacter) = ScoutDialog.Build(home);
            popup.itemInfoView = ItemFullView.Build(home);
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

        SceneObject Panel(string name, Action<SceneObject> fill)
        {
            var panel = parent.Column(fill, Theme.SpacingS, name: name).FillParent();
            panel.Get<ColumnLayout>()!.Alignment = new(0.5f);
            return panel;
        }

        static void Heading(SceneObject panel, string key) =>
            panel.Text(new LocalizedText(Texts.Collection, key), Theme.Label with { Align = TextAlign.Centre }).Object.SetSize(height: 22);
    }
}
