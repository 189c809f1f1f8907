namespace Vantor.Tools;

/// <summary>Adds the staff tools to the city for users who have the staff key.</summary>
public sealed class StaffToolsFeature : IFeature
{
    public void AddTo(World world)
    {
        world.Scenes.Register("staff", static _ => GlobalMarketAddOffersTool.Build().SetActivePanel(true));
        if (QATools.QAToolsRequests.IsStaff)
            EventManager.Instance.AddListenerOnce<OnEndLoadGameSystems>(static _ => GlobalMarketAddOffersTool.Build());
    }
}

public partial class GlobalMarketAddOffersTool : IDraggable
{
    const float Width = 560;

    SceneObject panel = null!, createPanel = null!, offersPanel = null!, offersList = null!, opener = null!;
    CanvasGroup canvasGroup = null!;
    Dropdown itemsDropdown = null!;
    UIItemCard itemCard = null!;
    Text itemName = null!, baseValue = null!, offerValue = null!, finalValue = null!;
    Button addLot = null!, add = null!, reduce = null!, reduceLot = null!;

    public static GlobalMarketAddOffersTool Build()
    {
        var canvas = Canvas.Create("staff tools", CanvasSortOrder.Popups).Object;
        canvas.KeepAcrossScenes();
        return canvas.Add<GlobalMarketAddOffersTool>(static tool => tool.Fill());
    }

    void Fill()
    {
        canvasGroup = Object.Add<CanvasGroup>();
        opener = Object.IconButton(ButtonStyle.See, "store", () => SetActivePanel(true), name: "market offers").Object
            .PinAt(new(0, 0.5f), new(52), new(Theme.SpacingS, 0));
        panel = Object.Panel("Market offers", body =>
        {
            createPanel = body.Column(BuildCreatePanel, name: "create offer");
            offersPanel = body.Column(BuildOffersPanel, name: "new offers");
        }, Width, close: Close);
        Close();
        ShowOffers(false);
        SetItem(0);
    }

    void BuildCreatePanel(SceneObject column)
    {
        itemsDropdown = column.Dropdown(items.Select(static item => item.Data.id), onChanged: SetItem);
        column.Row(row =>
        {
            itemCard = row.ItemCard();
            itemCard.Object.SetSize(ItemCardFactory.CellSize.X, ItemCardFactory.CellSize.Y);
            row.Column(texts =>
            {
                itemName = texts.Text("", Theme.Heading);
                baseValue = texts.Text("");
                texts.Text(TextFormat.Fill(StringTables.Get(Texts.GlobalMarket, "tax_value_format"), HelperConvertAndFormat.FormatNumber(TaxShare * 100)));
                texts.Text(HelperConvertAndFormat.SecondsToTimeText((int)MathF.Ceiling(Market.offerConfig.hourNegotiation) * 3600));
            }, Theme.SpacingXS).SetSize(grow: 1);
        });
        column.Row(row =>
        {
            reduceLot = AddStepButton("− −", () => ReduceValue(lot: true));
            reduce = AddStepButton("−", () => ReduceValue(lot: false));
            add = AddStepButton("+", () => AddValue(lot: false));
            addLot = AddStepButton("+ +", () => AddValue(lot: true));

            Button AddStepButton(string label, Action onClick)
            {
                var button = row.Button(ButtonStyle.Secondary, label, onClick);
                button.Object.SetSize(grow: 1);
                return button;
            }
        });
        column.Row(row =>
        {
            offerValue = row.Text("", Theme.Number);
            finalValue = row.Text("");
        });
        column.Button(ButtonStyle.Go, "Create offer", CreateNewOffer);
    }

    void BuildOffersPanel(SceneObject column)
    {
        column.Scroll(list => offersList = list, height: 250);
        column.Row(row =>
        {
            row.Button(ButtonStyle.Secondary, "One more", () => ShowOffers(false)).Object.SetSize(grow: 1);
            row.Button(ButtonStyle.Buy, "Add offers", () => AddOffers().Forget()).Object.SetSize(grow: 1);
        });
    }

    /// <summary>Shows the list of offers, or the form for a new one.</summary>
    void ShowOffers(bool areShown)
    {
        createPanel.SetActive(!areShown);
        offersPanel.SetActive(areShown);
        foreach (var old in offersList.Children.ToArray())
            old.Destroy();
        foreach (var offer in newOffers)
            offersList.Row(row =>
            {
                row.Text(offer.itemData!.GetItemName()).Object.SetSize(grow: 1);
                row.Text(Price(offer.negotiationValue!.price), Theme.Number);
                row.IconButton(ButtonStyle.Close, "cross", () => CancelItem(offer), 40);
            });
    }

    /// <summary>Allows dragging only for the button that opens the tool.</summary>
    bool IDraggable.OnDragBegin(Pointer pointer) => pointer.Pressed == opener;

    void IDraggable.OnDrag(Pointer pointer) => opener.Position = new(pointer.Position, 0);

    void IDraggable.OnDragEnd(Pointer pointer) { }

    static string Price(int value) => HelperConvertAndFormat.FormatNumberWithIcon(value, EnumIcons.SC);

    void UpdateUi()
    {
        itemName.Content = itemData.GetItemName();
        baseValue.Content = TextFormat.Fill(StringTables.Get(Texts.GlobalMarket, "base_value_format"), Price(itemData.Kind.price));
        offerValue.Content = Price(negotiationValue);
        finalValue.Content = TextFormat.Fill(StringTables.Get(Texts.GlobalMarket, "offer_final_value_format"), Price(FinalValue));
        add.Interactable = addLot.Interactable = FinalValue < maxWithTaxValue;
        reduce.Interactable = reduceLot.Interactable = FinalValue > minWithTaxValue;
    }
}
