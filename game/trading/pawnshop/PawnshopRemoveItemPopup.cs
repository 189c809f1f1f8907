namespace Vantor.UI;

/// <summary>The popup in which the player chooses how to pay for taking an item back from the counter.</summary>
public class PawnshopRemoveItemPopup : Component
{
    public GroupTransition groupTransition = null!;
    public CostButtonUI scButton = null!, hcButton = null!;
    public AdButton adButton = null!;

    SlotPawnshop? selectedSlot;
    Image picture = null!;

    static RuntimePawnshopData Pawnshop => DataContainers.Get<RuntimePawnshopScriptable>().Data;

    static PawnshopCancelOffer CancelOffer => DataContainers.Get<SettingsPawnshopScriptable>().Data.pawnshopCancelOffer;

    public static PawnshopRemoveItemPopup Build(SceneObject parent)
    {
        var root = ScenePages.AddLayerBelowTopBar(parent, "take back");
        var popup = root.Add<PawnshopRemoveItemPopup>();
        popup.groupTransition = (GroupTransition)root.Dialog(new(Texts.Pawnshop, "take_back_title"), panel =>
        {
            popup.picture = panel.Emblem(null, 128);
            panel.Message(new LocalizedText(Texts.Pawnshop, "take_back_text"));
            panel.Row(row =>
            {
                popup.scButton = row.CostButton("", style: ButtonStyle.Buy, name: "take back for coins");
                popup.hcButton = row.CostButton("", style: ButtonStyle.See, name: "take back for gems");
            }).Get<RowLayout>()!.DistributesSpace = true;
            popup.adButton = panel.AdButton("", AdLocations.TakeItemBack);
        }, close: popup.DoNotConfirm);
        return popup;
    }

    public void FillMenu() => selectedSlot = Pawnshop.selectedSlotPawnshop;

    public void Open()
    {
        if (selectedSlot?.GetItemCell()?.runtimeItemData is { } item)
            picture.Picture = Icons.Portrait(item.itemConfigId);
        Fill(scButton, CurrencyType.SC);
        Fill(hcButton, CurrencyType.HC);
        if (CancelOffer.adOffer.isActive)
            adButton.FillAdButton(_ => Confirm(CurrencyType.AD_WATCH), AdLocations.TakeItemBack, StringTables.Get(Texts.Pawnshop, "button_cancel_sale"));
        else
            adButton.Object.SetActive(false);
        groupTransition.DoTween(true);
    }

    void Fill(CostButtonUI button, CurrencyType currency)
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
        Pawnshop.ResetSelectedSlot();
        groupTransition.DoTween(false);
    }
}
