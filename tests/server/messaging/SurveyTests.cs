namespace Tests.Server.Messaging;

public sealed class SurveyTests : OperationsTest
{
    GameResponseBase CollectSurveyReward(string survey) =>
        SendRequest<GameResponseBase>(EndpointType.PostSurveyCollectReward, new CollectSurveyRewardRequest { surveyId = survey });

    [Fact]
    public void Survey_reward_is_paid_once_and_only_at_the_required_level()
    {
        AssertRefused(EndpointType.PostSurveyCollectReward, new CollectSurveyRewardRequest { surveyId = "quiz_bidder" });
        AssertRefused(EndpointType.PostSurveyCollectReward, new CollectSurveyRewardRequest { surveyId = "nobody's" });
        (Player.Status.level, var gems) = (9, Player.Wallet.hc);
        Assert.Equal(10, CollectSurveyReward("quiz_bidder").rewardsData.Single().value);
        Assert.Empty(CollectSurveyReward("quiz_bidder").rewardsData);
        Assert.Equal((gems + 10, "quiz_bidder"), (Player.Wallet.hc, Player.Get<PlayerSurveyData>().collectedSurveys.Single()));
    }

    [Fact]
    public void Level_rewards_are_not_added_to_the_settings_of_a_survey()
    {
        Player.Status.level = 9;
        new LevelRewardMiddleware(settings).RunOperationAndAddLevelRewards(Player, () =>
        {
            var response = CollectSurveyReward("quiz_bidder");
            Player.Status.level++;
            return response;
        });
        Assert.Single(settings.Get<SettingsSurveyScriptable>().Data.surveys.Find(static survey => survey.id == "quiz_bidder")!.rewards);
    }
}
