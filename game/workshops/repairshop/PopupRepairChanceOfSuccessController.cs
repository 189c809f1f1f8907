namespace Vantor.RepairShop;

/// <summary>The popup in which the player chooses the chance of success of a repair. If the player closes it, the item returns to the storage.</summary>
public partial class PopupRepairChanceOfSuccessController : Component
{
    /// <summary>The time in which the popup closes.</summary>
    public const float CloseSeconds = 0.3f;

    public UIPage page = null!;
    public PlayAudioData startRepair = new() { audioClip = AudioList.REPAIR_START, audioType = AudioType.SFX };
    public Text titleText = null!;
    public SceneObject buttonsContainer = null!;
    public UIItemCard itemCard = null!;

    RepairShopController? repairShopController;
    RepairShopSlotData? slotSelected;
    bool isAddedItem;
    TaskCompletionSource closedSource = new();

    /// <summary>Prepares the popup for the item that the player has dropped on a machine.</summary>
    public void Init(RepairShopController controller)
    {
        repairShopController = controller;
        slotSelected = GameData.RepairShop.slotSelected;
        isAddedItem = false;
    }

    /// <summary>Opens the popup. The task ends when the popup has closed.</summary>
    public Task OpenView()
    {
        closedSource = new();
        page.DoPageOpen();
        return closedSource.Task;
    }

    /// <summary>Shows the dropped item, and a card for each kind of repair that the player can choose.</summary>
    void OnEnterPage()
    {
        if (slotSelected?.droppedItem is not { } item)
            return;

        AddRepairOptions(item);
        titleText.Content = item.GetItemName();
        itemCard.Fill(item).Forget();
    }

    /// <summary>Adds a card for each kind of repair, up to the first one that always succeeds.</summary>
    void AddRepairOptions(RuntimeItemData item)
    {
        foreach (var successRate in GameData.RepairShopSettings.successRate)
        {
            var chance = successRate.GetSuccessProbability(GameData.RepairShop.droprateBenefit);
            var card = ChanceSucccessButtonUI.Build(buttonsContainer);
            card.FillButton(successRate, item, rate => AddItem(rate).Forget(), GetFormatPercentText(chance));

            // a repair that requires an ad isn't always available, so the player also needs the following options
            var isAlwaysAvailable = successRate.costSubType != CurrencyType.AD_WATCH;
            if (chance >= 1 && isAlwaysAvailable)
                break;
        }
    }

    /// <summary>Formats a chance as a whole percentage, followed by a line break. Halves are rounded to the nearest even number.</summary>
    public static string GetFormatPercentText(float prob)
    {
        var percent = (int)MathF.Round(MathF.Min(prob, 1) * 100);
        return HelperConvertAndFormat.FormatPercent(percent) + "\n";
    }

    /// <summary>Starts the chosen repair, and closes the popup if the server has accepted the item.</summary>
    async Task AddItem(SuccessRate successRate)
    {
        var isAccepted = await repairShopController!.AddItem(slotSelected!, successRate);
        if (!isAccepted)
            return;

        isAddedItem = true;
        page.DoPageClose();
    }

    void OnExitPage()
    {
        // if the player has chosen no repair, the item returns to the storage
        var isCancelled = !isAddedItem;
        if (isCancelled && slotSelected is { } slot)
            GameData.RepairShop.CancelAddItem(slot.slotNumber);

        RemoveRepairOptions();
        PlayClosingSound();
        EndTaskOfOpenView();
    }

    void PlayClosingSound() => Send(new TriggerAudio(startRepair));

    /// <summary>Ends the task that OpenView has returned, when the closing animation is over.</summary>
    void EndTaskOfOpenView()
    {
        // the field may already belong to the next call of OpenView by then
        var source = closedSource;
        CallLater(CloseSeconds, () => source.TrySetResult());
    }

    void RemoveRepairOptions()
    {
        while (buttonsContainer.Children.Count > 0)
            buttonsContainer.Children[^1].Destroy();
    }
}
