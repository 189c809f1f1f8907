namespace Vantor.Server;

sealed class GoalTutorials : IFeatureTutorials
{
    public IEnumerable<Tutorial> Tutorials => [new(TutorialStageType.Mission, 0)];
}
