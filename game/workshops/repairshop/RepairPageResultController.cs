namespace Vantor.RepairShop;

/// <summary>Shows the result of a repair. The player can collect the item, pay to keep a broken one, or throw it away.</summary>
public partial class RepairPageResultController : Component
{
    public const string ThrowAwayConfirmation = "IN_REPAIRSHOP_THROW_AWAY";

    const string repairSuccessDialogLocaleKey = "dialog_zezudi_broken_item", collectButtonLocaleKey = "collect_item",
        repairFailDialogLocaleKey = "dialog_zezudi_normal_item", removeButtonLocaleKey = "remove_item", SAVE_ITEM_KEY = "save_item";

    public UIPage page = null!;
    public RepairShopController repairShopController = null!;
    public UIItemCard itemCard = null!;
    public ButtonUI collectItemButton = null!;

    /// <summary>Throws away an item whose repair has failed, after a confirmation.</summary>
    public ButtonUI removeItemButton = null!;
    public CostButtonUI costRepairItemButton = null!;
    public Text balloonText = null!;
    public UICharacter speaker = null!;

    /// <summary>The background lights and the texts, each for a success and for a failure.</summary>
    public SceneObject normalBackgroundGlow = null!, brokenBackgroundGlow = null!, normalTxt = null!, brokenTxt = null!;
    public PlayAudioData successSound = new() { audioClip = AudioList.REPAIR_SUCCESS, audioType = AudioType.SFX },
        failSound = new() { audioClip = AudioList.REPAIR_FAILED, audioType = AudioType.SFX };

    RepairShopSlotData? slotData;

    public void Init() => slotData = DataContainers.Get<RuntimeRepairShopScriptable>().Data.slotSelected;

    public void OpenView() => page.DoPageOpen();

    RepairShopSlotState State => slotData?.GetSlotState(GameTimeController.GetServerCurrentTime()) ?? RepairShopSlotState.EMPTY;

    void OnEnterPage()
    {
        if (State is not (RepairShopSlotState.SUCCESS or RepairShopSlotState.FAILED) || slotData?.item is not { } item)
            return;
        var isSuccess = State == RepairShopSlotState.SUCCESS;
        Send(new TriggerAudio(isSuccess ? successSound : failSound));
        foreach (var (part, isShown) in ((SceneObject, bool)[])[(normalBackgroundGlow, isSuccess),
            (normalTxt, isSuccess), (brokenBackgroundGlow, !isSuccess), (brokenTxt, !isSuccess)])
            part.SetActive(isShown);
        itemCard.Fill(item).Forget();
        itemCard.txtPrice!.Object.SetActive(isSuccess);
        balloonText.Content = Say(isSuccess ? repairSuccessDialogLocaleKey : repairFailDialogLocaleKey);
        speaker.FillCharacter(CharacterType.EDGAR, isSuccess ? ExpressionType.HAPPY : ExpressionType.SAD).Forget();
        collectItemButton.Object.SetActive(isSuccess);
        removeItemButton.Object.SetActive(!isSuccess);
        costRepairItemButton.Object.SetActive(!isSuccess);
        if (isSuccess)
            return;
        costRepairItemButton.CanBuy = repairShopController.CanCollectItem;
        costRepairItemButton.FillCheckCostButton(() => CollectItem(true).Forget(), Say(SAVE_ITEM_KEY),
            Currencies.CreateCost(CurrencyType.HC, DataContainers.Get<SettingsRepairShopScriptable>().Data.taxToCollect));
    }

    /// <summary>The item's name, for the confirmation before it is thrown away.</summary>
    public string ItemName => slotData?.item?.GetItemName() ?? "";

    static string Say(string key) => StringTables.Get(Texts.RepairShop, key);

    /// <param name="payToCollect">True pays to keep an item whose repair has failed.</param>
    public async Task CollectItem(bool payToCollect)
    {
        if ((State == RepairShopSlotState.SUCCESS || payToCollect) && !repairShopController.CanCollectItem())
        {
            Close();
            InventoryFullPopup.Open();
        }
        else if (await repairShopController.CollectItem(slotData!.slotNumber, payToCollect))
            Close();
    }

    void Close()
    {
        page.DoPageClose();
        repairShopController.ReturnToRow();
    }
}
