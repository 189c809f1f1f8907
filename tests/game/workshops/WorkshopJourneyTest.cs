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
        EnterBuilding(type);
        return WaitForWorkshop<T>();
    }

    /// <summary>Waits until a workshop's page is open, and returns the page.</summary>
    protected T WaitForWorkshop<T>() where T : BaseBuildingMenu
    {
        RunUntil(static () => World.Current.Scenes.Find<T>() is { Object.IsActiveInHierarchy: true });
        RunSeconds(1.5f); // until the transition to the page has ended
        return World.Scenes.Find<T>()!;
    }

    /// <summary>Waits until a part of the page appears.</summary>
    protected void RunUntilShown(BaseTransition element) => RunUntil(() => element.hasEntered);

    /// <summary>Returns the cells of all items in a workshop's drawer, in the order in which the player sees them.</summary>
    protected static IReadOnlyList<ItemCell> GetItemCells(NewInventory drawer) => drawer.uiItemList.optionalItemScrollView.myItems;

    /// <summary>Taps the first item in the drawer with at least this rarity, which puts it into the machine. Waits until the machine runs.</summary>
    protected RuntimeItemData PutFirstItemIntoMachine(NewInventory drawer, WorkshopSlotController machine, Rarity minimumRarity = Rarity.COMMON)
    {
        var cell = GetItemCells(drawer).First(itemCell => itemCell.runtimeItemData!.itemConfig!.Data.rarity >= minimumRarity);
        var scrollView = drawer.uiItemList.optionalItemScrollView;
        if (!scrollView.IsCellInView(cell))
        {
            scrollView.ScrollToCell(cell);
            RunSeconds(1);
        }

        var item = cell.runtimeItemData!;
        Press(cell);
        ConfirmUseIfAsked(machine);
        RunUntil(() => machine.machine.State == WorkshopMachineState.Working);
        Assert.DoesNotContain(StoredItems, ownItem => ownItem.playerItemId == item.playerItemId);
        return item;
    }

    /// <summary>Waits until the machine runs, or until the workshop asks whether it may use an item that a collection needs. Answers this question with
    /// yes.</summary>
    void ConfirmUseIfAsked(WorkshopSlotController machine)
    {
        RunUntil(() => machine.machine.State == WorkshopMachineState.Working || ImportantItemPopup is not null);
        if (ImportantItemPopup is not null)
        {
            RunSteps(40);
            AnswerImportantItemPopup(accepts: true);
        }
    }

    /// <summary>The popup with the question that appears before the player uses up an item that a collection needs. Null if it isn't open.</summary>
    protected static ImportantItemConfirmationView? ImportantItemPopup =>
        Pages.IsTopPopup(ImportantItemConfirmationView.PageName) ? World.Current.Scenes.Find<ImportantItemConfirmationView>() : null;

    /// <summary>Presses one of the two buttons of <see cref="ImportantItemPopup"/>.</summary>
    /// <param name="accepts">True if the player agrees to use up the item.</param>
    protected void AnswerImportantItemPopup(bool accepts)
    {
        var buttonName = accepts ? "important_yes" : "important_no";
        Press(ImportantItemPopup!.Object.GetAllInBranch<ButtonUI>().First(button => button.Object.Name == buttonName).button);
    }

    /// <summary>Taps the first item in the repair shop's drawer, and waits for the popup that offers repairs with different chances of success.</summary>
    protected RuntimeItemData SelectFirstItemForRepair(RepairShopController repairShop)
    {
        var cell = GetItemCells(repairShop.inventory)[0];
        var item = cell.runtimeItemData!;
        Press(cell);
        RunUntil(() => repairShop.chanceOfSuccessView.page.isPageEnabled);
        RunSteps(40); // until the popup has opened completely
        return item;
    }

    /// <summary>Chooses the most expensive repair, because only this one always succeeds.</summary>
    protected void ChooseSafeRepair(RepairShopController repairShop)
    {
        var safeRepair = repairShop.chanceOfSuccessView.buttonsContainer.GetAllInBranch<ChanceSucccessButtonUI>().Last();
        Press(safeRepair.costButton.buttonUI.button);
    }

    /// <summary>Pays gems for a machine's remaining time.</summary>
    protected void FinishForGems(WorkshopSlotController machine)
    {
        var gemsBefore = Player.playerWallet.Gems;
        RunSeconds(0.5f);
        Press(machine.hcCostButton.buttonUI.button);
        RunUntil(() => machine.machine.State == WorkshopMachineState.Finished);
        Assert.True(Player.playerWallet.Gems < gemsBefore);
        RunSeconds(machine.machine.SecondsUntilResult + 0.2f); // until the player can see or collect the result
    }

    /// <summary>Taps the button of a machine that has finished its work, which opens the machine and shows the result.</summary>
    protected void OpenFinishedMachine(WorkshopSlotController machine) => Press(machine.readyButton.button);

    protected void RunUntilMachineIsFree(WorkshopSlotController machine) => RunUntil(() => machine.machine.State == WorkshopMachineState.Free);

    /// <summary>Opens the first machine of the laundry, and waits until the player can collect the cleaned item.</summary>
    protected void OpenCleanedItem(CleaningController laundry)
    {
        OpenFinishedMachine(laundry.Machines[0]);
        RunUntil(() => laundry.cleaningCollectItemView.page.isPageEnabled);
        RunSeconds(2.5f);
    }

    /// <summary>Returns the appraisal's result for the item in the first machine of the college. The game knows it from the start, but shows it only at the
    /// end.</summary>
    protected static AppraisalResultData GetAppraisalResult() => GameData.College.GetSlot(1)!.appraisalResult!;

    /// <summary>Opens the first machine of the college, and waits until the player can collect the appraised item.</summary>
    /// <returns>The page that shows the result. There is one page for each possible result.</returns>
    protected CollegeRevealState OpenAppraisalResult(CollegeController college)
    {
        var result = GetAppraisalResult().finalStatus;
        OpenFinishedMachine(college.Machines[0]);
        var resultPage = college.revealMenu.Object.GetAllInBranch<CollegeRevealState>(withInactive: true).Single(page => page.status == result);
        RunUntil(() => resultPage.stamp.IsActiveInHierarchy);
        RunSeconds(1.5f);
        return resultPage;
    }

    /// <summary>Returns the first material that the player can collect from a machine of the scrapyard. Returns null if there is none.</summary>
    protected static DismantleMaterialRewardComponent? FindMaterial(SlotDismantleItem machine) =>
        Array.Find(machine.dismantleMaterialRewardComponents, static material => material.Object.IsActiveSelf);

    /// <summary>Collects all materials from a machine of the scrapyard, one after another.</summary>
    protected void TakeAllMaterials(SlotDismantleItem machine)
    {
        while (FindMaterial(machine) is { } material)
        {
            Press(material.collectBt.button);
            RunUntil(() => !material.Object.IsActiveSelf);
            RunSeconds(1);
        }
    }

    /// <summary>Gives the player everything that the upgrade of any building needs.</summary>
    protected static void PrepareForUpgrades(PlayerData state)
    {
        state.playerStatus.level = 50;
        state.playerWallet.Coins = 9_000_000;
        state.playerWallet.Gems = 90_000;
        state.playerWallet.materialsWallet.materialsData.ForEach(static material => material.value = 5_000);
    }

    /// <summary>Pays gems for the remaining time of an upgrade that has just been started, and completes the upgrade.</summary>
    protected void FinishUpgradeForGems(MajorUpgradeBuildingView upgradeView)
    {
        RunUntilShown(upgradeView.hurryUpBtTransition);
        RunSeconds(1.5f);
        Press(upgradeView.hurryUpBt);

        RunUntilShown(upgradeView.readyBtTransition);
        RunSeconds(1.5f);
        Press(upgradeView.readyBtTransition);
    }

    /// <summary>Leaves the building, and waits until the player can use the city.</summary>
    protected void LeaveWorkshop()
    {
        // waits until the back button accepts taps, because a transition may still cover it
        RunUntil(static () => Pages.GetBackButtonUI() is { button.CanBeTapped: true });
        GoBack();
        RunUntil(static () => IsCityIdle);
        Assert.False(GameData.InputState.lockInputs);
    }

    /// <summary>Goes back until the player can use the city, from any page or popup. Fails if the back key doesn't lead there.</summary>
    /// <param name="extraSteps">How many steps to wait after each page or popup, in addition to the usual wait.</param>
    protected void ReturnToCity(int extraSteps = 0)
    {
        const int MaxPages = 12;
        for (var closedPages = 0; !IsCityIdle; closedPages++)
        {
            Assert.True(closedPages < MaxPages, $"no way back from the page {Pages.currentPage}, popups {string.Join(',', Pages.popupStack)}");
            GoBack();
            RunSteps(extraSteps);
        }
    }
}
