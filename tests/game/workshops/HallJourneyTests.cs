using Vantor.Assemble;

namespace Tests.Game.Workshops;

public sealed class HallJourneyTests : WorkshopJourneyTest
{
    [Fact]
    public void A_frame_is_looked_over_filled_built_and_drives_out_as_a_vehicle()
    {
        var menu = Enter<AssembleBuildingMenu>(BuildingType.ASSEMBLE);
        if (menu.extraSlotsAvailable)
        {
            menu.SelectSlot(0);
            Rest(60);
        }
        var frames = menu.Object.GetInBranch<AssembleSelectFramesMenu>()!;
        var cell = frames.inventory.uiItemList.optionalItemScrollView!.myItems.First(static cell => cell.runtimeItemData!.itemConfigId == "roadster_frame");
        Press(cell);
        var analysis = menu.Object.GetInBranch<AssembleFrameAnalysisMenu>(withInactive: true)!;
        RunUntil(() => analysis.frameAnalysisResultPopup.hasEntered);
        Rest(60);
        analysis.CloseAnalysis();

        var parts = menu.Object.GetInBranch<AssembleFrameAssemblingMenu>(withInactive: true)!;
        RunUntil(() => parts.partsListHolder.GetList().Count == 5);
        Rest(30);
        foreach (var part in parts.partsListHolder.GetList().Select(static one => one.Get<AssemblePartCell>()!).ToArray())
            while (menu.CurrentSlot!.GetNecessaryPartAmount(part.ItemConfigId).missing is > 0 and var missing)
            {
                if (!part.extraGroupTransition.hasEntered)
                    Press(part.itemCellButton);
                Rest(20);
                Press(part.button.Object.ActiveInHierarchy ? part.button : part.hcButton);
                RunUntil(() => menu.CurrentSlot!.GetNecessaryPartAmount(part.ItemConfigId).missing < missing);
                Rest(70);
            }
        Assert.True(Array.TrueForAll(menu.spawnedFrame!.parts, static part => part.isAssembled));

        Press(parts.startAssembleCostButton);
        RunUntil(() => parts.assembleInProgressPanel.hasEntered);
        Rest(40);
        Press(parts.hurryUpHCButton);
        var reveal = menu.Object.GetInBranch<AssembleFrameRevealingMenu>(withInactive: true)!;
        RunUntil(() => reveal.Object.ActiveInHierarchy);
        Rest(60);
        reveal.DoReveal();
        RunUntil(() => reveal.revealPopup.hasEntered);
        Rest(60);
        reveal.CollectNewItem().Forget();
        RunUntil(static () => Items.Exists(static item => item.itemConfigId == "red_roadster"));
        Rest(60);
        Assert.False(menu.RuntimeAssembleData.HasAnyItem());
    }
}
