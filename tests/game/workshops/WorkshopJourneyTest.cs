using Tests.Game.City;

namespace Tests.Game.Workshops;

/// <summary>A player with finds in every condition, in one of his workshops.</summary>
public abstract class WorkshopJourneyTest(SampleProgress progress = SampleProgress.Middle) : CityGameTest(progress)
{
    protected static List<RuntimeItemData> Items => Player.playerInventory.itemsData;

    protected T Enter<T>(BuildingType type) where T : BaseBuildingMenu
    {
        Start();
        Arrive();
        return GoOnTo<T>(type);
    }

    /// <summary>From the city into another workshop.</summary>
    protected T GoOnTo<T>(BuildingType type) where T : BaseBuildingMenu
    {
        HelperCity.GoDirectlyTo(type, true, true);
        return WaitInside<T>();
    }

    protected T WaitInside<T>() where T : BaseBuildingMenu
    {
        RunUntil(static () => World.Current.Scenes.Find<T>() is { Object.ActiveInHierarchy: true });
        Rest(90);
        return World.Scenes.Find<T>()!;
    }

    /// <summary>The game asks about what a collection needs.</summary>
    protected static ImportantItemConfirmationView? Question => Pages.GetCurrentPopup() == ImportantItemConfirmationView.PageName ? World.Current.Scenes.Find<ImportantItemConfirmationView>() : null;

    /// <summary>Taps the first find of the drawer that is as rare, and waits until its machine works.</summary>
    protected RuntimeItemData PutFirst(NewInventory drawer, WorkshopSlotController machine, Rarity atLeast = Rarity.COMMON)
    {
        var list = drawer.uiItemList.optionalItemScrollView;
        var cell = list.myItems.First(one => one.runtimeItemData!.itemConfig!.Data.rarity >= atLeast);
        if (!list.IsInView(cell))
        {
            list.Reveal(cell);
            Rest(60);
        }
        var item = cell.runtimeItemData!;
        Press(cell);
        RunUntil(() => machine.machine.State == MachineState.Working || Question is not null);
        if (Question is { } question)
        {
            Rest(40);
            Press(question.Object.GetAllInBranch<ButtonUI>().First(static one => one.Object.Name == "important_yes").button);
        }
        RunUntil(() => machine.machine.State == MachineState.Working);
        Assert.DoesNotContain(Items, one => one.playerItemId == item.playerItemId);
        return item;
    }

    protected void Hurry(WorkshopSlotController machine)
    {
        var gems = Player.playerWallet.hc;
        Rest(30);
        Press(machine.hcCostButton.buttonUI.button);
        RunUntil(() => machine.machine.State == MachineState.Ready);
        Assert.True(Player.playerWallet.hc < gems);
        Rest(40);
    }

    /// <summary>Takes one material after another from a press.</summary>
    protected void Empty(SlotDismantleItem press)
    {
        while (Array.Find(press.dismantleMaterialRewardComponents, static one => one.Object.ActiveSelf) is { } material)
        {
            Press(material.collectBt.button);
            RunUntil(() => !material.Object.ActiveSelf);
            Rest(60);
        }
    }

    protected void Leave()
    {
        // a curtain may still be drawn over the way back
        RunUntil(static () => Pages.GetBackButtonUI() is { button.IsWithinReach: true });
        GoBack();
        RunUntil(static () => IsCityFree);
        Assert.False(Containers.Get<RuntimeInputStateScriptable>().Data.lockInputs);
    }
}
