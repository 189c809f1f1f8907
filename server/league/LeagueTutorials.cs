namespace Vantor.Server;

sealed class LeagueTutorials : IFeatureTutorials
{
    public IEnumerable<Tutorial> Tutorials => [new(TutorialStageType.League01, 12, static playerEvent => playerEvent is LeagueItemsExhibitedEvent)];
}
