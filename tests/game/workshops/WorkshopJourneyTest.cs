using Tests.Game.City;

namespace Tests.Game.Workshops;

/// <summary>Base class for tests in the workshops, with a player who has items in every condition.</summary>
public abstract class WorkshopJourneyTest(SampleProgress progress = SampleProgress.Middle) : CityGameTest(progress)
{
    protected static List<RuntimeItemData> Items => Player.playerInventory.itemsData;

    protected T Enter<T>(BuildingType type) where T : BaseBuildingMenu
    {
        Start();
        WaitForCityAndClosePopups();
        return EnterWorkshop<T>(type);
    }

    /// <summary>Leaves the current workshop and enters another one.</summary>
    protected T EnterWorkshop<T>(BuildingType type) where T : BaseBuildingMenu
    {
        HelperCity.GoDirectlyTo(type, true, true);
        return WaitInside<T>();
    }

    protected T WaitInside<T>() where T : BaseBuildingMenu
    {
        RunUntil(static () => World.Current.Scenes.Find<T>() is { Object.ActiveInHierarchy: true });
        RunSteps(90);
        return World.Scenes.Find<T>()!;
    }

    /// <summary>The popup that asks before an item that a collection needs is used, or null if it isn't open.</summary>
    protected static ImportantItemConfirmationView? ImportantItemPopup =>
        Pages.GetCurrentPopup() == ImportantItemConfirmationView.PageName ? World.Current.Scenes.Find<ImportantItemConfirmationView>() : null;

    /// <summary>Taps the first item in the inventory that has at least the given rarity, and waits until the machine runs.</summary>
    protected RuntimeItemData PutFirstItemIntoMachine(NewInventory drawer, WorkshopSlotController machine, Rarity atLeast = Rarity.COMMON)
    {
        var list = drawer.uiItemList.optionalItemScrollView;
        var cell = list.myItems.First(one => one.runtimeItemData!.itemConfig!.Data.rarity >= atLeast);
        if (!list.IsInView(cell))
        {
            list.ScrollTo(cell);
            RunSteps(60);
        }
        var item = cell.runtimeItemData!;
        Press(cell);
        RunUntil(() => machine.machine.State == MachineState.Working || ImportantItemPopup is not null);
        if (ImportantItemPopup is { } question)
        {
            RunSteps(40);
            Press(question.Object.GetAllInBranch<ButtonUI>().First(static one => one.Object.Name == "important_yes").button);
        }
        RunUntil(() => machine.machine.State == MachineState.Working);
        Assert.DoesNotContain(Items, one => one.playerItemId == item.playerItemId);
        return item;
    }

    protected void Hurry(WorkshopSlotController machine)
    {
        var gems = Player.playerWallet.hc;
        RunSteps(30);
        Press(machine.hcCostButton.buttonUI.button);
        RunUntil(() => machine.machine.State == MachineState.Ready);
        Assert.True(Player.playerWallet.hc < gems);
        RunSteps(40);
    }

    /// <summary>Takes all materials out of a press, one after another.</summary>
    protected void TakeAllMaterials(SlotDismantleItem press)
    {
        while (Array.Find(press.dismantleMaterialRewardComponents, static one => one.Object.ActiveSelf) is { } material)
        {
            Press(material.collectBt.button);
            RunUntil(() => !material.Object.ActiveSelf);
            RunSteps(60);
        }
    }

    protected void Leave()
    {
        // the transition may still cover the back button
        RunUntil(static () => Pages.GetBackButtonUI() is { button.CanBeTapped: true });
        GoBack();
        RunUntil(static () => IsCityFree);
        Assert.False(DataContainers.Get<RuntimeInputStateScriptable>().Data.lockInputs);
    }
}
