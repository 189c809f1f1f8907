namespace Vantor.UI;

/// <summary>The popup in which the player chooses how to pay for taking an item back from the counter.</summary>
public class PawnshopRemoveItemPopup : Component
{
    public GroupTransition groupTransition = null!;
    public CostButtonUI scButton = null!, hcButton = null!;
    public AdButton adButton = null!;

    /// <summary>The slot from which the player wants to take an item back.</summary>
    SlotPawnshop? selectedSlot;
    Image itemPicture = null!;

    static PawnshopCancelOffer CancelOffer => GameData.Get<SettingsPawnshopScriptable>().Data.pawnshopCancelOffer;

    public static PawnshopRemoveItemPopup Build(SceneObject parent)
    {
        var root = ScenePages.AddLayerBelowTopBar(parent, "take back");
        var popup = root.Add<PawnshopRemoveItemPopup>();
        popup.groupTransition = root.AddDialog(new(TextTables.Pawnshop, "take_back_title"), popup.BuildContent, close: popup.DoNotConfirm);
        return popup;
    }

    void BuildContent(SceneObject panel)
    {
        itemPicture = panel.AddEmblem(picture: null, size: 128);
        panel.AddPopupMessage(new LocalizedText(TextTables.Pawnshop, "take_back_text"));

        // Open sets the labels and the prices
        var buttons = panel.AddRow();
        scButton = buttons.AddCostButton(label: "", style: ButtonStyle.Primary, name: "take back for coins");
        hcButton = buttons.AddCostButton(label: "", style: ButtonStyle.Navigation, name: "take back for gems");
        buttons.ShareWidthAmongChildren();
        adButton = panel.AddAdButton(label: "", AdLocationIds.TakeItemBack);
    }

    public void FillMenu() => selectedSlot = GameData.Pawnshop.selectedSlotPawnshop;

    /// <summary>Opens the popup with a picture of the item, and a button for each way to pay: coins, gems or an ad.</summary>
    public void Open()
    {
        var item = selectedSlot?.GetItemCell()?.runtimeItemData;
        if (item is not null)
            itemPicture.Picture = Icons.GetModelPicture(item.itemConfigId);

        FillPriceButton(scButton, CurrencyType.SC);
        FillPriceButton(hcButton, CurrencyType.HC);
        UpdateAdButton();
        groupTransition.Show();
    }

    void UpdateAdButton()
    {
        var canPayWithAd = CancelOffer.adOffer.isActive;
        if (!canPayWithAd)
        {
            adButton.Object.SetActive(false);
            return;
        }

        adButton.FillAdButton(onFullAdWatchedCallback: _ => Confirm(CurrencyType.AD_WATCH),
            AdLocationIds.TakeItemBack, StringTables.Get(TextTables.Pawnshop, "button_cancel_sale"));
    }

    /// <summary>Shows the price in one currency. Hides the button if the player can't pay with this currency.</summary>
    void FillPriceButton(CostButtonUI button, CurrencyType currency)
    {
        var cost = CancelOffer.GetCost(currency);
        button.Object.SetActive(cost is not null);
        button.FillCheckCostButton(() => Confirm(currency), textButton: null, cost);
    }

    void Confirm(CurrencyType currency)
    {
        selectedSlot?.ConfirmRemoveItem(currency);
        Close();
    }

    public void DoNotConfirm() => Close();

    void Close()
    {
        GameData.Pawnshop.ResetSelectedSlot();
        groupTransition.Hide();
    }
}
