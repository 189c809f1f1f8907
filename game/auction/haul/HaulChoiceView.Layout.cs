namespace Vantor.UI;

partial class HaulChoiceView
{
    const int MaxItems = 9;
    const float CardWidth = 250, ItemSize = 78, DealerSize = 310;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("haul_choice").FillParent();
        return root.Add<HaulChoiceView>(view =>
        {
            SceneObject cards = null!;
            var page = root.AddDialog(new(TextTables.Haul, "choice_title"), panel =>
            {
                panel.AddText(new LocalizedText(TextTables.Haul, "choice_text"), Theme.Heading with { FontSize = 22, Align = TextAlign.Centre });
                view.soldItemPictures = ItemPictureRow.Build(panel, MaxItems, ItemSize);
                view.auctionCostText = panel.AddEmptyText(Theme.Body with { Align = TextAlign.Centre });
                cards = panel.AddRow(row =>
                {
                    (view.normalProfit, view.normalPercentage, view.normalValue) = AddChoiceCard(row, "sc", Theme.GreenEdge, card =>
                        card.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Haul, "sell"), view.ChooseNormal, name: "normal")
                            .PressOnEnterKey());
                    (view.adProfit, view.adPercentage, view.adValue) = AddChoiceCard(row, "ad_watch", Theme.OrangeEdge, card =>
                    {
                        view.adOfferCard = card.Parent!;
                        card.AddAdButton("", AdLocationIds.HaulSale).FillAdButton(view.ChooseAd, text: StringTables.Get(TextTables.Haul, "sell"));
                    });
                    (view.hcProfit, view.hcPercentage, view.hcValue) = AddChoiceCard(row, "hc", Theme.BlueEdge, card =>
                    {
                        view.gemOfferCard = card.Parent!;
                        view.costButtonUI = card.AddCostButton("", style: ButtonStyle.Navigation, name: "hc");
                    });
                }, Theme.SpacingM, name: "cards");
                cards.CentreChildrenHorizontally();
            }, width: 880, close: view.CancelHaulChoice).ConvertToPage(AuctionPageNames.HaulChoice);

            // the character who buys the items stands beside the window
            root.Find("window")!.AddCharacter(CharacterType.DOZAVEVI, ExpressionType.HAPPY, DealerSize, CharacterSize.HALF)
                .PinAt(Anchor.Bottom, size: new(DealerSize), offset: new(-500, 0));
            var animator = cards.Add<Animator>()
                .AddState(new("rest"))
                .AddState(new("enter", 0.3f)
                {
                    ShowAtProgress = progress => cards.LocalScale = new(0.86f + 0.14f * Ease.BackOut.GetProgress(progress)),
                    NextStateName = "rest",
                })
                .AddTransition("rest", "enter", static self => self.HasTrigger("enter"));
            view.animation = cards.Add<TriggerAnimator>(self =>
            {
                self.animator = animator;
                self.triggerAnimationName = "enter";
            });
            page.onEnterPage.Add(view.FillView);
        }).Object.Get<UIPage>()!;
    }

    static (Text Profit, Text Percentage, Text Value) AddChoiceCard(SceneObject row, string icon, Colour edge, Action<SceneObject> addButton)
    {
        Text profit = null!, percentage = null!, value = null!;
        // all cards have the same width, whatever text they contain
        row.AddChild(icon).SetSize(CardWidth, 250).AddCard(edge, new(CardWidth, 250), card =>
        {
            card.Add<ColumnLayout>(static column =>
            {
                column.Padding = new Insets(Theme.SpacingM);
                column.Spacing = Theme.SpacingXS;
            });
            card.AddRoundPicture(Icons.Get(icon), size: 70);
            profit = card.AddEmptyText(Theme.Label with { Align = TextAlign.Centre });
            percentage = card.AddEmptyText(Theme.TintedNumber with { Align = TextAlign.Centre });
            value = card.AddEmptyText(Theme.Heading with { Align = TextAlign.Centre });
            addButton(card);
        }).FillParent();
        return (profit, percentage, value);
    }
}
