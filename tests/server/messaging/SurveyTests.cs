namespace Tests.Server.Messaging;

public sealed class SurveyTests : OperationsTest
{
    const string SurveyId = "quiz_bidder";

    GameResponseBase CollectReward(string surveyId) =>
        SendRequest<GameResponseBase>(EndpointType.PostSurveyCollectReward, new CollectSurveyRewardRequest { surveyId = surveyId });

    [Fact]
    public void Survey_reward_is_paid_once_and_only_at_the_required_level()
    {
        const int rewardedGems = 10;

        Assert.Throws<ApiException>(() => CollectReward(SurveyId)); // the player's level is too low
        Assert.Throws<ApiException>(() => CollectReward("nobody's")); // there is no such survey

        // at this level, the player gets the reward with the first request, and nothing with the second one
        Player.Status.level = 9;
        var gemsBefore = Player.Wallet.Gems;
        Assert.Equal(rewardedGems, Assert.Single(CollectReward(SurveyId).rewardsData).value);
        Assert.Empty(CollectReward(SurveyId).rewardsData);
        Assert.Equal(gemsBefore + rewardedGems, Player.Wallet.Gems);
        Assert.Equal(SurveyId, Assert.Single(Player.Get<PlayerSurveyData>().collectedSurveys));
    }

    [Fact]
    public void Level_rewards_are_not_added_to_the_settings_of_a_survey()
    {
        // with this request, the player also reaches a new level, so the server adds the rewards of this level to those in the response
        Player.Status.level = 9;
        new LevelRewardMiddleware(settings).RunOperationAndAddLevelRewards(Player, () =>
        {
            var response = CollectReward(SurveyId);
            Player.Status.level++;
            return response;
        });

        // it must not add them to the list in the settings, which contains only the reward of the survey
        var survey = settings.Get<SettingsSurveyScriptable>().Data.surveys.Find(static survey => survey.id == SurveyId)!;
        Assert.Single(survey.rewards);
    }
}
