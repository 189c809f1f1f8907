namespace Vantor.Server;

sealed class LeagueLessons : ILessons
{
    public IEnumerable<Lesson> Lessons => [new(TutorialStageType.League01, 12, static fact => fact is LeagueItemsShown)];
}
