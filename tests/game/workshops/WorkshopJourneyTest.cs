using Tests.Game.City;

namespace Tests.Game.Workshops;

/// <summary>Base class for tests in the workshops, such as the laundry. The player owns items in every condition.</summary>
public abstract class WorkshopJourneyTest(SamplePlayerProgress progress = SamplePlayerProgress.Middle) : CityGameTest(progress)
{
    protected static List<RuntimeItemData> StoredItems => Player.playerInventory.itemsData;

    protected T StartInWorkshop<T>(BuildingType type) where T : BaseBuildingMenu
    {
        StartGame();
        WaitForCityAndClosePopups();
        return EnterWorkshop<T>(type);
    }

    /// <summary>Enters a workshop directly, wherever the player is.</summary>
    protected T EnterWorkshop<T>(BuildingType type) where T : BaseBuildingMenu
    {
        HelperCity.GoDirectlyTo(type, true, true);
        return WaitForWorkshop<T>();
    }

    protected T WaitForWorkshop<T>() where T : BaseBuildingMenu
    {
        RunUntil(static () => World.Current.Scenes.Find<T>() is { Object.IsActiveInHierarchy: true });
        RunSteps(90);
        return World.Scenes.Find<T>()!;
    }

    /// <summary>The popup with the question that appears before the player uses up an item that a collection needs. Null if it isn't open.</summary>
    protected static ImportantItemConfirmationView? ImportantItemPopup =>
        Pages.GetCurrentPopup() == ImportantItemConfirmationView.PageName ? World.Current.Scenes.Find<ImportantItemConfirmationView>() : null;

    /// <summary>Taps the first item in the list with at least this rarity, which puts it into the machine. Waits until the machine runs.</summary>
    protected RuntimeItemData PutFirstItemIntoMachine(NewInventory drawer, WorkshopSlotController machine, Rarity minimumRarity = Rarity.COMMON)
    {
        var list = drawer.uiItemList.optionalItemScrollView;
        var cell = list.myItems.First(itemCell => itemCell.runtimeItemData!.itemConfig!.Data.rarity >= minimumRarity);
        if (!list.IsCellInView(cell))
        {
            list.ScrollToCell(cell);
            RunSteps(60);
        }
        var item = cell.runtimeItemData!;
        Press(cell);
        RunUntil(() => machine.machine.State == WorkshopMachineState.Working || ImportantItemPopup is not null);
        if (ImportantItemPopup is { } question)
        {
            RunSteps(40);
            Press(question.Object.GetAllInBranch<ButtonUI>().First(static button => button.Object.Name == "important_yes").button);
        }
        RunUntil(() => machine.machine.State == WorkshopMachineState.Working);
        Assert.DoesNotContain(StoredItems, ownItem => ownItem.playerItemId == item.playerItemId);
        return item;
    }

    /// <summary>Pays gems for a machine's remaining time.</summary>
    protected void FinishForGems(WorkshopSlotController machine)
    {
        var gems = Player.playerWallet.hc;
        RunSteps(30);
        Press(machine.hcCostButton.buttonUI.button);
        RunUntil(() => machine.machine.State == WorkshopMachineState.Finished);
        Assert.True(Player.playerWallet.hc < gems);
        RunSteps(40);
    }

    /// <summary>Collects all materials from a press of the scrapyard, one after another.</summary>
    protected void TakeAllMaterials(SlotDismantleItem press)
    {
        while (Array.Find(press.dismantleMaterialRewardComponents, static reward => reward.Object.IsActiveSelf) is { } material)
        {
            Press(material.collectBt.button);
            RunUntil(() => !material.Object.IsActiveSelf);
            RunSteps(60);
        }
    }

    /// <summary>Leaves the building, and waits until the player can use the city.</summary>
    protected void LeaveWorkshop()
    {
        // waits until the back button accepts taps, because a transition may still cover it
        RunUntil(static () => Pages.GetBackButtonUI() is { button.CanBeTapped: true });
        GoBack();
        RunUntil(static () => IsCityIdle);
        Assert.False(DataContainers.Get<RuntimeInputStateScriptable>().Data.lockInputs);
    }
}
