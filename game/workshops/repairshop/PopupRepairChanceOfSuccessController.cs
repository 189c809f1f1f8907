namespace Vantor.RepairShop;

/// <summary>The popup in which the player chooses the chance of success of a repair. If the player closes it, the item returns to the storage.</summary>
public partial class PopupRepairChanceOfSuccessController : Component
{
    const float CloseSeconds = 0.25f;

    public UIPage page = null!;
    public PlayAudioData startRepair = new() { audioClip = AudioList.REPAIR_START, audioType = AudioType.SFX };
    public Text titleText = null!;
    public SceneObject buttonsContainer = null!;
    public UIItemCard itemCard = null!;

    RepairShopController? repairShopController;
    RepairShopSlotData? slotSelected;
    bool isAddedItem;
    TaskCompletionSource closedSource = new();

    static PlayerRepairShopData RepairShop => GameData.Get<RuntimeRepairShopScriptable>().Data;

    public void Init(RepairShopController controller) => (repairShopController, slotSelected, isAddedItem) = (controller, RepairShop.slotSelected, false);

    /// <summary>Opens the popup. The task ends when the popup has closed.</summary>
    public Task OpenView()
    {
        closedSource = new();
        page.DoPageOpen();
        return closedSource.Task;
    }

    void OnEnterPage()
    {
        if (slotSelected?.droppedItem is not { } item)
            return;

        foreach (var successRate in GameData.Get<SettingsRepairShopScriptable>().Data.successRate)
        {
            var chance = successRate.GetSuccessProbability(RepairShop.droprateBenefit);
            ChanceSucccessButtonUI.Build(buttonsContainer).FillButton(successRate, item, rate => AddItem(rate).Forget(), GetFormatPercentText(chance));

            // shows no more options after a repair that surely succeeds, unless that repair requires an ad, because sometimes no ad is available
            if (chance >= 1 && successRate.costSubType != CurrencyType.AD_WATCH)
                break;
        }

        titleText.Content = item.GetItemName();
        itemCard.Fill(item).Forget();
    }

    /// <summary>Formats a chance as a whole percentage. Halves are rounded to the nearest even number.</summary>
    public static string GetFormatPercentText(float prob) => HelperConvertAndFormat.FormatPercent((int)MathF.Round(MathF.Min(prob, 1) * 100)) + "\n";

    async Task AddItem(SuccessRate successRate)
    {
        if (!await repairShopController!.AddItem(slotSelected!, successRate))
            return;
        isAddedItem = true;
        page.DoPageClose();
    }

    void OnExitPage()
    {
        if (!isAddedItem && slotSelected is { } slot)
            RepairShop.CancelAddItem(slot.slotNumber);
        while (buttonsContainer.Children.Count > 0)
            buttonsContainer.Children[^1].Destroy();
        Send(new TriggerAudio(startRepair));
        var closedSource = this.closedSource;
        CallLater(CloseSeconds, () => closedSource.TrySetResult());
    }
}
