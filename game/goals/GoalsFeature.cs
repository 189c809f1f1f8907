namespace Vantor;

/// <summary>Adds missions and tasks to the game: the notice board with its pages, the pages about chapters of missions, and the toast notifications.</summary>
public sealed class GoalsFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystems.Add<MissionSystemController>(world);
        CitySystems.Add<TasksController>(world);
        CityMainPage.AddButton(world, CityPageArea.Left, 10, HubTasksIconController.Build, tutorial: TutorialStageType.Mission);
        PersistentSystems.Add(world, static owner => GoalToastFactory.Build(Canvas.Create("toasts", ScenePages.OverPagesOrder, owner).Object));
        AddPopup(new(HubTasksController.PageName, HubTasksController.Build) { KeepsTopBar = true });
        AddPopup(new(MissionChapterCompletedMenu.PageName, MissionChapterCompletedMenu.Build) { KeepsTopBar = true });
        AddPopup(new(MissionChapterUnlockedMenu.PageName, MissionChapterUnlockedMenu.Build) { KeepsTopBar = true, Queue = (QueuedPageKind.Important, 18) });
        AddPopup(new(MissionChaptersPageView.PageName, MissionChaptersPageView.Build));

        void AddPopup(PageDefinition definition) => ScenePages.Add(world, definition with { IsPopup = true });
    }
}
