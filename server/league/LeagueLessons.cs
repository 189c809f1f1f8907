namespace Vantor.Server;

sealed class LeagueLessons : ILessons
{
    public IEnumerable<Lesson> Lessons => [new(TutorialStageType.League01, 12, static playerEvent => playerEvent is LeagueItemsShown)];
}
