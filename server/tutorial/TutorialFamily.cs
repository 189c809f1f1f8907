namespace Vantor.Server;

/// <summary>Marks the tutorials that the client reports as completed. Nothing is checked, because they bring no rewards.</summary>
public sealed class TutorialFamily : Family
{
    public TutorialFamily() => Post<CheckFtueStepsRequest>(EndpointType.PostCheckFtueStep, static (player, request, _) =>
    {
        foreach (var stage in request.tutorialStagesType)
            if (stage != TutorialStageType.None && Enum.IsDefined(stage))
                player.Learn(stage);
        return new PlayerTutorialResponse { playerTutorials = player.Get<PlayerTutorialData>() };
    });

    public override void Hear(Player player, Fact playerEvent, DateTime now) => player.LearnBy(playerEvent);
}
