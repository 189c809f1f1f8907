namespace Vantor.Server;

/// <summary>Marks tutorials as completed when the client reports them. Nothing is checked, because tutorials give no rewards.</summary>
public sealed class TutorialEndpoints : FeatureEndpoints
{
    public TutorialEndpoints() => MapPost<CompletedTutorialStagesRequest>(EndpointType.PostCheckFtueStep, static (player, request, _) =>
    {
        foreach (var stage in request.tutorialStagesType)
            if (stage != TutorialStageType.None && Enum.IsDefined(stage))
                player.CompleteTutorialStage(stage);
        return new PlayerTutorialResponse { playerTutorials = player.Get<PlayerTutorialData>() };
    });

    public override void HandleEvent(Player player, PlayerEvent playerEvent, DateTime now) => player.CompleteTutorialsBy(playerEvent);
}
