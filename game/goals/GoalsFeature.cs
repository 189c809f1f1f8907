namespace Vantor;

/// <summary>Adds missions and tasks to the game: the notice board in the city and its pages.</summary>
public sealed class GoalsFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystems.Add<MissionSystemController>(world);
        CitySystems.Add<TasksController>(world);
        CityMainPage.Add(world, CityEdge.Left, 10, HubTasksIconController.Build, lesson: TutorialStageType.Mission);
        LastingSystems.Add(world, static owner => GoalToasts.Build(Canvas.Create("toasts", ScenePages.OverPagesOrder, owner).Object));
        Popup(new(HubTasksController.PageName, HubTasksController.Build) { KeepsTopBar = true });
        Popup(new(MissionChapterCompletedMenu.PageName, MissionChapterCompletedMenu.Build) { KeepsTopBar = true });
        Popup(new(MissionChapterUnlockedMenu.PageName, MissionChapterUnlockedMenu.Build) { KeepsTopBar = true, Queue = (QueueKind.Due, 18) });
        Popup(new(MissionChaptersPageView.PageName, MissionChaptersPageView.Build));

        void Popup(PagePlan plan) => ScenePages.Add(world, plan with { IsPopup = true });
    }
}
