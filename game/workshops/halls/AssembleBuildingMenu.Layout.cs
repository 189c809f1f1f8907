namespace Vantor.Assemble;

partial class AssembleBuildingMenu
{
    public ItemFullView itemInfoView = null!;

    public static AssembleBuildingMenu Build(SceneObject canvas, VehicleHallRoom hall)
    {
        var root = canvas.AddChild("hall").FillParent();
        var fadeTransition = root.AddFadeTransition();
        var page = root.Add<RoomPage>(page => page.transitions = [fadeTransition]);
        return root.Add<AssembleBuildingMenu>(menu =>
        {
            menu.hallRoom = hall;

            // builds these two sub-pages before the header, so that the header is drawn in front of them
            var slots = AssembleSlotSelectionMenu.Build(root, menu);
            var frames = AssembleSelectFramesMenu.Build(root, menu);

            // builds the parent of the manager's icon before the later sub-pages, so that their texts are drawn in front of the icon
            var managerLayer = root.AddChild("people").FillParent();
            menu.AddHeader(root, new(TextTables.Buildings, $"{RuntimeAssembleScriptable.GetHallName(hall.vehicleType)}_building_name"));
            var analysis = AssembleFrameAnalysisMenu.Build(root, menu);
            var parts = AssembleFrameAssemblingMenu.Build(root, menu);
            var reveal = AssembleFrameRevealingMenu.Build(root, menu);
            menu.itemInfoView = ItemFullView.Build(root);
            menu.BuildManager(managerLayer);

            menu.subPages = root.Add<UISubPagesController>(pages =>
            {
                pages.ownerPage = page;
                pages.listenToGlobalEvents = true;
                pages.controlledPages =
                [
                    slots.Object.ConvertToSubPage(VehicleHallPageNames.SlotSelection, slots.FillMenu),
                    frames.Object.ConvertToSubPage(VehicleHallPageNames.FrameSelection, frames.FillMenu),
                    analysis.Object.ConvertToSubPage(VehicleHallPageNames.FrameAnalysis, analysis.FillMenu),
                    parts.Object.ConvertToSubPage(VehicleHallPageNames.PartAssembly, parts.FillMenu),
                    reveal.Object.ConvertToSubPage(VehicleHallPageNames.VehicleReveal, reveal.FillMenu),
                ];
            });
        });
    }

    /// <summary>Builds the manager whom the player can hire for this hall: the icon, and the popup with the offer.</summary>
    void BuildManager(SceneObject iconParent)
    {
        var letter = new LocalizedText(TextTables.VehicleAssembly, "manager_letter");
        managerController = ManagerController.AddManager(iconParent, popupParent: Object, CharacterType.DAREZEDIV, letter);
        managerController.OnCheckManagerPopUpTrigger += CheckManagerPopUpTrigger;
        managerController.OnVisualUpdate += UpdateManager;
        managerController.OnBoughtResponse += hallRoom.CelebrateManager;
        managerController.OnBoughtResponse += () => UpdateRemainingTimes().Forget();
    }
}
