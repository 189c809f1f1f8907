namespace Vantor.Server;

/// <summary>Handles requests under "survey/": gives the reward for an answered survey, once.</summary>
public sealed class SurveyEndpoints : FeatureEndpoints
{
    readonly Settings settings;

    public SurveyEndpoints(Settings settings)
    {
        this.settings = settings;
        MapPost<CollectSurveyRewardRequest>(EndpointType.PostSurveyCollectReward, CollectReward);
    }

    GameResponseBase CollectReward(Player player, CollectSurveyRewardRequest request, DateTime now)
    {
        var survey = settings.Get<SettingsSurveyScriptable>().Data.surveys.Find(candidate => candidate.id == request.surveyId)
            ?? throw ApiException.NotFound("There is no such survey");
        var collectedSurveys = player.Get<PlayerSurveyData>().collectedSurveys;
        if (collectedSurveys.Contains(survey.id))
            return new();

        ApiException.ThrowUnless(survey.enabled && player.Status.CheckRequirements(survey.showWhen), "The survey isn't for this player");

        collectedSurveys.Add(survey.id);
        player.GiveRewards(survey.rewards, settings, now);
        return new() { rewardsData = survey.rewards };
    }
}
