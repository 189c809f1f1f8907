namespace Vantor.Server;

/// <summary>Marks tutorials as completed when the client reports them. Nothing is checked, because tutorials give no rewards.</summary>
public sealed class TutorialEndpoints : FeatureEndpoints
{
    public TutorialEndpoints() => MapPost<CompletedTutorialStagesRequest>(EndpointType.PostCheckFtueStep, CompleteTutorials);

    static PlayerTutorialResponse CompleteTutorials(Player player, CompletedTutorialStagesRequest request, DateTime now)
    {
        foreach (var stage in request.tutorialStagesType)
        {
            var isKnownStage = stage != TutorialStageType.None && Enum.IsDefined(stage);
            if (isKnownStage)
                player.CompleteTutorialStage(stage);
        }

        return new() { playerTutorials = player.Get<PlayerTutorialData>() };
    }

    public override void HandleEvent(Player player, PlayerEvent playerEvent, DateTime now) => player.CompleteTutorialsBy(playerEvent);
}
