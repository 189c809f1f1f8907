namespace Vantor.Server;

/// <summary>The game tells which lessons are over. That gives nothing, so nobody has to prove it.</summary>
public sealed class TutorialFamily : Family
{
    public TutorialFamily() => Post<CheckFtueStepsRequest>(EndpointType.PostCheckFtueStep, static (player, request, _) =>
    {
        foreach (var stage in request.tutorialStagesType)
            if (stage != TutorialStageType.None && Enum.IsDefined(stage))
                player.Learn(stage);
        return new PlayerTutorialResponse { playerTutorials = player.Get<PlayerTutorialData>() };
    });

    public override void Hear(Player player, Fact fact, DateTime now) => player.LearnBy(fact);
}
