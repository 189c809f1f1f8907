namespace Vantor;

/// <summary>Adds missions and tasks to the game: the notice board with its pages, the pages about chapters of missions, and the toast notifications.</summary>
public sealed class GoalsFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystemRegistry.RegisterSystem<MissionSystemController>(world);
        CitySystemRegistry.RegisterSystem<TasksController>(world);

        CityMainPage.AddButton(world, CityPageArea.LeftEdge, positionInArea: 10, HubTasksIconController.AddBoardButton, tutorial: TutorialStageType.Mission);
        PersistentSystems.RegisterSystem(world, CreateToastController);
        AddPopups(world);
    }

    static void AddPopups(World world)
    {
        AddPopup(new(HubTasksController.PageName, HubTasksController.Build) { KeepsTopBar = true });
        AddPopup(new(MissionChapterCompletedMenu.PageName, MissionChapterCompletedMenu.Build) { KeepsTopBar = true });
        AddPopup(new(MissionChapterUnlockedMenu.PageName, MissionChapterUnlockedMenu.Build)
        {
            KeepsTopBar = true,
            QueueSettings = (QueuedPageKind.Important, Priority: 18),
        });
        AddPopup(new(MissionChaptersPageView.PageName, MissionChaptersPageView.Build));

        void AddPopup(PageDefinition definition) => ScenePages.AddPage(world, definition with { IsPopup = true });
    }

    /// <summary>Creates the toast notifications about goals. They are above all pages.</summary>
    static void CreateToastController(SceneObject owner)
    {
        var canvas = Canvas.Create("toasts", ScenePages.SortOrderAbovePages, parent: owner);
        GoalToastFactory.BuildToastController(canvas.Object);
    }
}
