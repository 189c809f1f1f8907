namespace Vantor;

/// <summary>Adds missions and tasks to the game: the notice board in the city and its pages.</summary>
public sealed class GoalsFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystems.Add<MissionSystemController>(world);
        CitySystems.Add<TasksController>(world);
        CityMainPage.AddButton(world, CityPageArea.Left, 10, HubTasksIconController.Build, tutorial: TutorialStageType.Mission);
        PersistentSystems.Add(world, static owner => GoalToastFactory.Build(Canvas.Create("toasts", ScenePages.OverPagesOrder, owner).Object));
        Popup(new(HubTasksController.PageName, HubTasksController.Build) { KeepsTopBar = true });
        Popup(new(MissionChapterCompletedMenu.PageName, MissionChapterCompletedMenu.Build) { KeepsTopBar = true });
        Popup(new(MissionChapterUnlockedMenu.PageName, MissionChapterUnlockedMenu.Build) { KeepsTopBar = true, Queue = (QueuedPageKind.Important, 18) });
        Popup(new(MissionChaptersPageView.PageName, MissionChaptersPageView.Build));

        void Popup(PageDefinition plan) => ScenePages.Add(world, plan with { IsPopup = true });
    }
}
