namespace Vantor.Assemble;

partial class AssembleBuildingMenu
{
    public ItemFullView itemInfoView = null!;

    public static AssembleBuildingMenu Build(SceneObject canvas, HallRoom hall)
    {
        var home = canvas.Child("hall").FillParent();
        var shown = home.AddFadeTransition();
        var page = home.Add<RoomPage>(page => page.transitions = [shown]);
        return home.Add<AssembleBuildingMenu>(menu =>
        {
            menu.hall = hall;
            // the order decides what lies on top: the header is above the bays, and below the popups of the other sub-pages
            var (gates, frames) = (AssembleSlotSelectionMenu.Build(home, menu), AssembleSelectFramesMenu.Build(home, menu));
            // the manager's icon lies below the texts of the sub-pages
            var people = home.Child("people").FillParent();
            menu.BuildHeader(home, new(Texts.Buildings, $"{RuntimeAssembleScriptable.GetHallName(hall.frameType)}_building_name"));
            var (analysis, parts, reveal) = (AssembleFrameAnalysisMenu.Build(home, menu),
                AssembleFrameAssemblingMenu.Build(home, menu), AssembleFrameRevealingMenu.Build(home, menu));
            menu.itemInfoView = ItemFullView.Build(home);
            menu.managerController = ManagerController.Build(people, home, CharacterType.DAREZEDIV, new(Texts.Assemble, "manager_letter"));
            menu.managerController.OnCheckManagerPopUpTrigger += menu.CheckManagerPopUpTrigger;
            menu.managerController.OnVisualUpdate += menu.UpdateManager;
            menu.managerController.OnBoughtResponse += () => menu.UpdateRemainingTimes().Forget();
            menu.subPages = home.Add<UISubPagesController>(pages =>
            {
                pages.ownerPage = page;
                pages.listenToGlobalEvents = true;
                pages.controlledPages =
                [
                    gates.Object.SubPage(AssemblePages.Slots, gates.FillMenu), frames.Object.SubPage(AssemblePages.Frames, frames.FillMenu),
                    analysis.Object.SubPage(AssemblePages.Analysis, analysis.FillMenu), parts.Object.SubPage(AssemblePages.Parts, parts.FillMenu),
                    reveal.Object.SubPage(AssemblePages.Reveal, reveal.FillMenu),
                ];
            });
        });
    }
}
