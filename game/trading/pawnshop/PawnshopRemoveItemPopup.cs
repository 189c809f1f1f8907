namespace Vantor.UI;

/// <summary>The popup in which the player chooses how to pay for taking an item back from the counter.</summary>
public class PawnshopRemoveItemPopup : Component
{
    public GroupTransition groupTransition = null!;
    public CostButtonUI scButton = null!, hcButton = null!;
    public AdButton adButton = null!;

    SlotPawnshop? selectedSlot;
    Image itemPicture = null!;

    static PawnshopCancelOffer CancelOffer => GameData.Get<SettingsPawnshopScriptable>().Data.pawnshopCancelOffer;

    public static PawnshopRemoveItemPopup Build(SceneObject parent)
    {
        var root = ScenePages.AddLayerBelowTopBar(parent, "take back");
        var popup = root.Add<PawnshopRemoveItemPopup>();
        popup.groupTransition = (GroupTransition)root.AddDialog(new(TextTables.Pawnshop, "take_back_title"), panel =>
        {
            popup.itemPicture = panel.AddEmblem(picture: null, size: 128);
            panel.AddPopupMessage(new LocalizedText(TextTables.Pawnshop, "take_back_text"));
            panel.AddRow(row =>
            {
                popup.scButton = row.AddCostButton("", style: ButtonStyle.Primary, name: "take back for coins");
                popup.hcButton = row.AddCostButton("", style: ButtonStyle.Navigation, name: "take back for gems");
            }).ShareWidthAmongChildren();
            popup.adButton = panel.AddAdButton("", AdLocationIds.TakeItemBack);
        }, close: popup.DoNotConfirm);
        return popup;
    }

    public void FillMenu() => selectedSlot = GameData.Pawnshop.selectedSlotPawnshop;

    public void Open()
    {
        if (selectedSlot?.GetItemCell()?.runtimeItemData is { } item)
            itemPicture.Picture = Icons.GetPortrait(item.itemConfigId);
        FillPriceButton(scButton, CurrencyType.SC);
        FillPriceButton(hcButton, CurrencyType.HC);
        if (CancelOffer.adOffer.isActive)
            adButton.FillAdButton(_ => Confirm(CurrencyType.AD_WATCH), AdLocationIds.TakeItemBack, StringTables.Get(TextTables.Pawnshop, "button_cancel_sale"));
        else
            adButton.Object.SetActive(false);
        groupTransition.DoTween(true);
    }

    void FillPriceButton(CostButtonUI button, CurrencyType currency)
    {
        var cost = CancelOffer.GetCost(currency);
        button.Object.SetActive(cost is not null);
        button.FillCheckCostButton(() => Confirm(currency), null, cost);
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
        groupTransition.DoTween(false);
    }
}
