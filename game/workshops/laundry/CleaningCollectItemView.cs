namespace Vantor.Cleanning;

/// <summary>The page that shows an item after it was cleaned, with its old and its new price.</summary>
public partial class CleaningCollectItemView : Component
{
    public ButtonUI collectItemButton = null!;
    public ItemRevealView itemRevealView = null!;
    public UIPage page = null!;
    public UIItemCard itemCard = null!;
    public Text dirtyPriceTextItem = null!;
    public UpdatableValueSimple cleanItemPriceTextItem = null!;

    GroupTransition windowTransition = null!;
    ResultColumn resultColumn = null!;
    CleaningMachineController? cleaningMachineController;
    readonly SingleTaskRunner collectRunner = new();

    /// <summary>Opens the machine and shows the clean item. Does nothing if this page is already open.</summary>
    public async Task Open(CleaningMachineController machineController)
    {
        var isAlreadyOpen = cleaningMachineController is not null;
        var dirtyItem = machineController.GetItem();
        if (isAlreadyOpen || dirtyItem is null)
            return;

        cleaningMachineController = machineController;
        var cleanItem = CreateCleanItem(dirtyItem);

        // moves the camera to the machine, and opens the machine's hood
        var machine = machineController.machine;
        machineController.cleaningController.ShowMachine(machine);
        await machine.OpenAndShowItem(cleanItem);
        if (IsDestroyed)
            return;

        // the clean item is presented first, and this page opens afterwards. Both are filled now, so that the page can appear at once
        itemRevealView.Fill(cleanItem, callbackAnimation: OpenPage);
        itemCard.Fill(cleanItem).Forget();
        ShowOldPrice(dirtyItem.price);
        itemRevealView.Open();
    }

    /// <summary>Returns a clean copy of an item with its new price. The item in the machine stays dirty until the player has collected it.</summary>
    static RuntimeItemData CreateCleanItem(RuntimeItemData dirtyItem)
    {
        var cleanItem = dirtyItem.Copy();
        cleanItem.state = ItemState.NORMAL;
        cleanItem.price = GetCleanPrice(dirtyItem);
        return cleanItem;
    }

    /// <summary>Opens the page at once, because the same card was already shown at the same place. Then the card moves aside for the new price.</summary>
    void OpenPage()
    {
        resultColumn.Hide();
        page.DoPageOpen();
        Array.ForEach(windowTransition.groups, World.Tweens.SkipToEnd);
        itemRevealView.ContinueOnCard(itemCard);
        resultColumn.FadeIn();
    }

    /// <summary>Shows the old price twice. When the page opens, AnimatePrice counts the second number up to the new price.</summary>
    void ShowOldPrice(int oldPrice)
    {
        dirtyPriceTextItem.Content = HelperConvertAndFormat.FormatNumber(oldPrice);
        cleanItemPriceTextItem.SetDisplayedValue(oldPrice);
    }

    /// <summary>Counts from the old price up to the new one.</summary>
    void AnimatePrice()
    {
        const float maxSeconds = 1;
        if (cleaningMachineController?.GetItem() is { } item)
            cleanItemPriceTextItem.CountTo(GetCleanPrice(item), maxSeconds);
    }

    static int GetCleanPrice(RuntimeItemData item) => HelperCore.CalcPriceItem(item.itemConfig, ItemState.NORMAL, item.AppraisalStatus);

    /// <summary>Moves the item to the storage and closes the page. If the storage is full, a popup says so.</summary>
    public Task CollectItem() => collectRunner.RunUnlessBusy(async () =>
    {
        if (cleaningMachineController is not { } machine)
            return;

        try
        {
            if (machine.cleaningController.CanCollectItem())
                await machine.CollectItem();
            else
                InventoryFullPopup.Open();
        }
        finally
        {
            Close();
        }
    });

    /// <summary>Returns to the machines without collecting the item, unless it is already being collected.</summary>
    void Leave()
    {
        if (!collectRunner.IsBusy)
            Close();
    }

    public void Close()
    {
        page.DoPageClose();
        cleaningMachineController?.cleaningController.ShowMachineRow();
        cleaningMachineController = null;
    }
}
