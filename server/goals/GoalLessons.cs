namespace Vantor.Server;

sealed class GoalLessons : ILessons
{
    public IEnumerable<Lesson> Lessons => [new(TutorialStageType.Mission, 0)];
}
