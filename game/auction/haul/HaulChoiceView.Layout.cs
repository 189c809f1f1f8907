namespace Vantor.UI;

partial class HaulChoiceView
{
    const int MostFinds = 9;
    const float CardWidth = 250, FindSize = 78, Dealer = 310;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("haul_choice").FillParent();
        return root.Add<HaulChoiceView>(view =>
        {
            SceneObject cards = null!;
            var page = root.Dialog(new(Texts.Haul, "choice_title"), panel =>
            {
                panel.Text(new LocalizedText(Texts.Haul, "choice_text"), Theme.Heading with { Size = 22, Align = TextAlign.Centre });
                view.finds = ItemStrip.Build(panel, MostFinds, FindSize);
                view.costSoFarText = panel.Text("", Theme.Body with { Align = TextAlign.Centre });
                cards = panel.Row(row =>
                {
                    (view.normalProfit, view.normalPercentage, view.normalValue) = Card(row, "sc", Theme.GreenEdge, card =>
                        card.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Haul, "sell"), view.ChooseNormal, name: "normal").PressOnEnter());
                    (view.adProfit, view.adPercentage, view.adValue) = Card(row, "ad_watch", Theme.OrangeEdge, card =>
                    {
                        view.adGroup = card.Parent!;
                        card.AdButton("", AdLocations.HaulSale).FillAdButton(view.ChooseAd, text: StringTables.Get(Texts.Haul, "sell"));
                    });
                    (view.hcProfit, view.hcPercentage, view.hcValue) = Card(row, "hc", Theme.BlueEdge, card =>
                    {
                        view.hcGroup = card.Parent!;
                        view.costButtonUI = card.CostButton("", style: ButtonStyle.See, name: "hc");
                    });
                }, Theme.SpacingM, name: "cards");
                cards.Get<RowLayout>()!.Alignment = new(0.5f);
            }, 880, view.CancelHaulChoice).AsPage(AuctionPages.HaulChoice);
            // the character who buys the items stands beside the window
            root.Find("window")!.Person(CharacterType.DOZAVEVI, ExpressionType.HAPPY, Dealer, CharacterSize.HALF).Object
                .PinAt(new(0.5f, 0), new(Dealer), new(-500, 0));
            var animator = cards.Add<Animator>()
                .AddState(new("rest"))
                .AddState(new("enter", 0.3f) { ShowAt = progress => cards.LocalScale = new(0.86f + 0.14f * Ease.BackOut.At(progress)), Next = "rest" })
                .AddTransition("rest", "enter", static self => self.HasTrigger("enter"));
            view.animation = cards.Add<TriggerAnimator>(self =>
            {
                self.animator = animator;
                self.triggerAnimationName = "enter";
            });
            page.onEnterPage.Add(view.FillView);
        }).Object.Get<UIPage>()!;
    }

    static (Text Profit, Text Percentage, Text Value) Card(SceneObject row, string icon, Colour edge, Action<SceneObject> addButton)
    {
        Text profit = null!, percentage = null!, value = null!;
        // all cards have the same width, whatever text they contain
        row.Child(icon).SetSize(CardWidth, 250).Card(edge, new(CardWidth, 250), card =>
        {
            card.Add<ColumnLayout>(static column =>
            {
                column.Padding = new Insets(Theme.SpacingM);
                column.Spacing = Theme.SpacingXS;
            });
            card.RoundPicture(Icons.Get(icon), 70);
            profit = card.Text("", Theme.Label with { Align = TextAlign.Centre });
            percentage = card.Text("", Theme.TintedNumber with { Align = TextAlign.Centre });
            value = card.Text("", Theme.Heading with { Align = TextAlign.Centre });
            addButton(card);
        }).FillParent();
        return (profit, percentage, value);
    }
}
