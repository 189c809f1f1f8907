namespace Vantor.Assemble;

/// <summary>
/// The sub-page that reveals a finished vehicle. The vehicle drives out of the gate, then a panel compares its price with the prices of its parts.
/// </summary>
public partial class AssembleFrameRevealingMenu : Component
{
    const string LOCALIZATION_CHARACTER_MESSAGE = "assemble_reveal_character_message";

    public AssembleBuildingMenu controller = null!;
    public BaseTransition revealPopup = null!, goldTransition = null!;
    public Text txtItemName = null!, txtRarity = null!, txtNetWorth = null!, txtValueCalculation = null!, txtPercentage = null!, txtFinalSCValue = null!;
    public UIListHolderComponent partsHolder = null!;
    public PlayAudioData revealFinalCar = new() { audioClip = AudioList.ASSEMBLY_REVEAL_FINAL_CAR };

    DialogSettings? revealDialog;
    readonly SingleTaskRunner collectRunner = new();
    bool isRevealing;

    public void FillMenu()
    {
        partsHolder.Clear();
        isRevealing = false;
        revealDialog = null;
        controller.hallRoom.IsAssembling = false;
        controller.hallRoom.SetGateIsOpen(false);
    }

    protected override void OnStep()
    {
        if (isRevealing)
            return;

        // hides the character's question while a popup is open, because it is above all pages and would cover the popup
        if (GameData.Pages.HasPopupOpen)
            HideCharacter();
        else if (revealDialog is null)
            ShowCharacter();
    }

    void ShowCharacter() => Send(new TriggerShowDialog(
        revealDialog = new DialogSettings(CharacterType.DAREZEDIV,
            StringTables.Get(TextTables.VehicleAssembly, LOCALIZATION_CHARACTER_MESSAGE), CharacterDialogType.LEFT)
            .AddDismissButton(StringTables.Get(TextTables.Common, "reveal"), action: DoReveal)));

    void HideCharacter()
    {
        if (revealDialog is not null && World.Scenes.Find<GenericCharacterDialog>() is { } dialog && dialog.dialogSettings == revealDialog)
            dialog.CloseDialog();
        revealDialog = null;
    }

    /// <summary>Reveals the vehicle. If the storage is full, a popup says so, and the character asks again after it has closed.</summary>
    public void DoReveal()
    {
        if (isRevealing || IsDestroyed || !Object.IsActiveInHierarchy)
            return;

        if (AssembleBuildingMenu.RuntimePlayerInventory.HasSpace())
            StartRoutine(AnimateReveal());
        else
            InventoryFullPopup.Open();
    }

    IEnumerator AnimateReveal()
    {
        if (controller.CurrentSlot is not { frame: { } frame } slot)
            yield break;
        isRevealing = true;
        var frameData = frame.Definition.assemblyItemData!;
        if (slot.goldenPurchased)
            for (var loading = controller.SpawnGoldenItem(frameData); !loading.IsCompleted;)
                yield return null;
        else
            controller.spawnedFrame?.SetMaterial(ItemState.NORMAL, hideItem: false, onlyShadow: false);
        if (controller.spawnedFrame is not { } vehicle)
            yield break;
        vehicle.SetAllPartsEnabled(true);
        yield return StartRoutine(controller.hallRoom.DriveVehicleOut(vehicle));
        if (vehicle.IsDestroyed)
            yield break;
        Send(new TriggerAudio(revealFinalCar));
        FillInfoPopup(slot, frame.Definition, GameData.Items.GetItemById(slot.goldenPurchased ? frameData.goldItemId! : frameData.newItemId)!.Data);
        ShowRevealPopup(true);
        yield return new WaitSeconds(0.5f);
        foreach (var cell in partsHolder.GetList())
        {
            cell.SetActive(true);
            yield return new WaitSeconds(0.15f);
        }
    }

    public void ShowRevealPopup(bool doEnable) => revealPopup.DoTween(doEnable);

    void FillInfoPopup(AssembleSlot slot, ItemData frame, ItemData vehicle)
    {
        goldTransition.SetState(slot.goldenPurchased);
        txtItemName.Content = vehicle.GetItemName();
        txtItemName.Style = txtItemName.Style with { Colour = slot.goldenPurchased ? Theme.OrangeBottom : Theme.DarkBrown };
        txtRarity.Content = HelperCore.GetLocalizedRarity(vehicle.rarity, firstLetterUppercase: true);
        txtRarity.Tint = HelperConvertAndFormat.GetRarityColor(vehicle.rarity);
        txtNetWorth.Content = HelperConvertAndFormat.FormatNumber(vehicle.networth);

        // shows the vehicle's frame and three parts in two rows of two cells
        partsHolder.Object.Get<GridLayout>()!.ColumnCount = slot.parts.Count == 3 ? 2 : 3;
        var sum = AddPartCell(frame, 1);
        foreach (var part in slot.parts)
            sum += AddPartCell(part.itemConfig!.Data, part.amount);
        txtValueCalculation.Content = HelperConvertAndFormat.FormatNumber(sum);

        // avoids a division by zero if neither the vehicle's frame nor its parts have a price
        var gainPercent = sum == 0 ? 0 : ((float)vehicle.price / sum - 1) * 100;
        txtPercentage.Content = HelperConvertAndFormat.FormatPercent(
            $"{(gainPercent < 0 ? "−" : "+")}{HelperConvertAndFormat.FormatNumber(MathF.Abs(gainPercent))}");
        txtPercentage.Style = txtPercentage.Style with { Colour = gainPercent < 0 ? Theme.Red : Theme.GreenEdge };
        txtFinalSCValue.Content = HelperConvertAndFormat.FormatNumber(vehicle.price);
    }

    int AddPartCell(ItemData item, int amount)
    {
        var cell = partsHolder.Spawn(AssemblePartCell.CellTemplate);
        cell.SetItem(item, enableItemCellButton: false);
        cell.FillCount($"×{amount}");
        cell.ShowPrice(item.price);
        cell.SetNotification(false);
        cell.Object.SetActive(false);
        return item.price * amount;
    }

    /// <summary>Moves the vehicle to the storage. If this fails, a popup informs the player, who can then try again.</summary>
    public Task CollectNewItem() => collectRunner.RunUnlessBusy(async () =>
    {
        if (AssembleBuildingMenu.RuntimePlayerInventory.HasSpace() && await controller.CollectNewItem())
            ShowRevealPopup(false);
        else if (!AssembleBuildingMenu.RuntimePlayerInventory.HasSpace())
            InventoryFullPopup.Open();
        else
            Send(new TriggerOpenPopup(GenericErrorPopup.PageName));
    });

    protected override void OnDisabled()
    {
        revealPopup.SetState(false);
        // otherwise, the question would still be open in the city
        HideCharacter();
    }
}
