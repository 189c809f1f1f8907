namespace Vantor.Assemble;

partial class AssembleBuildingMenu
{
    public ItemFullView itemInfoView = null!;

    public static AssembleBuildingMenu Build(SceneObject canvas, HallRoom hall)
    {
        var root = canvas.Child("hall").FillParent();
        var shown = root.AddFadeTransition();
        var page = root.Add<RoomPage>(page => page.transitions = [shown]);
        return root.Add<AssembleBuildingMenu>(menu =>
        {
            menu.hall = hall;
            // builds the parts in the order in which they are drawn: the header is above the bays, but below the popups of the later sub-pages
            var (slots, frames) = (AssembleSlotSelectionMenu.Build(root, menu), AssembleSelectFramesMenu.Build(root, menu));
            // the manager's icon is drawn below the texts of the sub-pages
            var managerLayer = root.Child("people").FillParent();
            menu.BuildHeader(root, new(Texts.Buildings, $"{RuntimeAssembleScriptable.GetHallName(hall.frameType)}_building_name"));
            var (analysis, parts, reveal) = (AssembleFrameAnalysisMenu.Build(root, menu),
                AssembleFrameAssemblingMenu.Build(root, menu), AssembleFrameRevealingMenu.Build(root, menu));
            menu.itemInfoView = ItemFullView.Build(root);
            menu.managerController = ManagerController.Build(managerLayer, root, CharacterType.DAREZEDIV, new(Texts.Assemble, "manager_letter"));
            menu.managerController.OnCheckManagerPopUpTrigger += menu.CheckManagerPopUpTrigger;
            menu.managerController.OnVisualUpdate += menu.UpdateManager;
            menu.managerController.OnBoughtResponse += () => menu.UpdateRemainingTimes().Forget();
            menu.subPages = root.Add<UISubPagesController>(pages =>
            {
                pages.ownerPage = page;
                pages.listenToGlobalEvents = true;
                pages.controlledPages =
                [
                    slots.Object.SubPage(AssemblePages.Slots, slots.FillMenu), frames.Object.SubPage(AssemblePages.Frames, frames.FillMenu),
                    analysis.Object.SubPage(AssemblePages.Analysis, analysis.FillMenu), parts.Object.SubPage(AssemblePages.Parts, parts.FillMenu),
                    reveal.Object.SubPage(AssemblePages.Reveal, reveal.FillMenu),
                ];
            });
        });
    }
}
