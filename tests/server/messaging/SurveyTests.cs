namespace Tests.Server.Messaging;

public sealed class SurveyTests : OperationsTest
{
    const string SurveyId = "quiz_bidder";

    GameResponseBase CollectReward(string surveyId) =>
        SendRequest<GameResponseBase>(EndpointType.PostSurveyCollectReward, new CollectSurveyRewardRequest { surveyId = surveyId });

    [Fact]
    public void Survey_reward_is_paid_once_and_only_at_the_required_level()
    {
        Assert.Throws<ApiException>(() => CollectReward(SurveyId)); // the player's level is too low
        Assert.Throws<ApiException>(() => CollectReward("nobody's"));

        Player.Status.level = 9;
        var gemsBefore = Player.Wallet.Gems;
        Assert.Equal(10, Assert.Single(CollectReward(SurveyId).rewardsData).value);
        Assert.Empty(CollectReward(SurveyId).rewardsData);
        Assert.Equal(gemsBefore + 10, Player.Wallet.Gems);
        Assert.Equal(SurveyId, Assert.Single(Player.Get<PlayerSurveyData>().collectedSurveys));
    }

    [Fact]
    public void Level_rewards_are_not_added_to_the_settings_of_a_survey()
    {
        // the player reaches a new level with this request, so its response also contains the rewards of the level
        Player.Status.level = 9;
        new LevelRewardMiddleware(settings).RunOperationAndAddLevelRewards(Player, () =>
        {
            var response = CollectReward(SurveyId);
            Player.Status.level++;
            return response;
        });

        var survey = settings.Get<SettingsSurveyScriptable>().Data.surveys.Find(static survey => survey.id == SurveyId)!;
        Assert.Single(survey.rewards);
    }
}
