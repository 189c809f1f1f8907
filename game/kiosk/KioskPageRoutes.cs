using Vantor.App;

namespace Vantor;

/// <summary>Opens the questions and the results of the kiosk's two quizzes, for screenshots.</summary>
public sealed class KioskPageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        new("quiz question", static () => AnswerQuestions(0)),
        new("quiz result", static () => AnswerQuestions(5)),
        CreateSecondQuizRoute("quiz of finds question", 1),
        CreateSecondQuizRoute("quiz of finds result", 5),
    ];

    static PageRoute CreateSecondQuizRoute(string name, int answerCount) => new(name, () => AnswerQuestions(answerCount))
    {
        PrepareTestPlayer = static player =>
        {
            player.playerStatus.level = Math.Max(player.playerStatus.level, 24);
            player.playerSurveys.collectedSurveys.Add("quiz_bidder");
        },
    };

    static async Task AnswerQuestions(int answerCount)
    {
        await PageRoute.OpenPageAndWaitUntilLoaded(PopUpSurvey.PageName);
        World.Current.Scenes.Find<PopUpSurvey>()!.OpenSurvey();
        for (; answerCount > 0; answerCount--)
            World.Current.Scenes.Find<PersonalityQuizView>()!.VisibleButtons[0].Clicked.Invoke();
    }
}
