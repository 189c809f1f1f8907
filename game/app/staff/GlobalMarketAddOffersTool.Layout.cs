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
        var canvas = Canvas.Create("staff tools", ScreenOrder.Popups).Object;
        canvas.KeepAcrossScenes();
        return canvas.Add<GlobalMarketAddOffersTool>(static tool => tool.Fill());
    }

    void Fill()
    {
        canvasGroup = Object.Add<CanvasGroup>();
        opener = Object.IconButton(Style.See, "store", () => SetActivePanel(true), name: "market offers").Object.Pinned(new(0, 0.5f), new(52), new(Theme.Space, 0));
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
        itemsDropdown = column.Dropdown(items.Select(static item => item.Data.id), changed: SetItem);
        column.Row(row =>
        {
            itemCard = row.ItemCard();
            itemCard.Object.Sized(ItemCards.CellSize.X, ItemCards.CellSize.Y);
            row.Column(texts =>
            {
                itemName = texts.Text("", Theme.Heading);
                baseValue = texts.Text("");
                texts.Text(TextFormat.Fill(StringTables.Get(Texts.GlobalMarket, "tax_value_format"), HelperConvertAndFormat.FormatNumber(TaxShare * 100)));
                texts.Text(HelperConvertAndFormat.SecondsToTimeText((int)MathF.Ceiling(Market.offerConfig.hourNegotiation) * 3600));
            }, Theme.Gap).Sized(grow: 1);
        });
        column.Row(row =>
        {
            reduceLot = Step("− −", () => ReduceValue(lot: true));
            reduce = Step("−", () => ReduceValue(lot: false));
            add = Step("+", () => AddValue(lot: false));
            addLot = Step("+ +", () => AddValue(lot: true));

            Button Step(string label, Action step)
            {
                var button = row.Button(Style.Quiet, label, step);
                button.Object.Sized(grow: 1);
                return button;
            }
        });
        column.Row(row =>
        {
            offerValue = row.Text("", Theme.Number);
            finalValue = row.Text("");
        });
        column.Button(Style.Go, "Create offer", CreateNewOffer);
    }

    void BuildOffersPanel(SceneObject column)
    {
        column.Scroll(list => offersList = list, height: 250);
        column.Row(row =>
        {
            row.Button(Style.Quiet, "One more", () => ShowOffers(false)).Object.Sized(grow: 1);
            row.Button(Style.Buy, "Add offers", () => AddOffers().Forget()).Object.Sized(grow: 1);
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
                row.Text(offer.itemData!.GetItemName()).Object.Sized(grow: 1);
                row.Text(Price(offer.negotiationValue!.price), Theme.Number);
                row.IconButton(Style.Close, "cross", () => CancelItem(offer), 40);
            });
    }

    /// <summary>lets the user drag the button that opens the tool</summary>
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
