using Vantor.App;

namespace Vantor;

/// <summary>Opens the questions and the results of the kiosk's two quizzes, for screenshots.</summary>
public sealed class KioskPageRoutes : IPageRoutes
{
    /// <summary>Each quiz has five questions. After the last answer, it shows its result.</summary>
    const int QuestionCount = 5;

    public IEnumerable<PageRoute> Routes =>
    [
        new("quiz question", static () => OpenQuiz(answerCount: 0)),
        new("quiz result", static () => OpenQuiz(answerCount: QuestionCount)),
        CreateSecondQuizRoute("quiz of finds question", answerCount: 1),
        CreateSecondQuizRoute("quiz of finds result", answerCount: QuestionCount),
    ];

    /// <summary>Creates a route to the second quiz. The popup offers it to players who have a certain level and have completed the first quiz.</summary>
    static PageRoute CreateSecondQuizRoute(string name, int answerCount) => new(name, () => OpenQuiz(answerCount))
    {
        PrepareTestPlayer = static player =>
        {
            const string firstQuizId = "quiz_bidder";
            const int levelOfSecondQuiz = 24;
            player.playerSurveys.collectedSurveys.Add(firstQuizId);
            player.playerStatus.level = Math.Max(player.playerStatus.level, levelOfSecondQuiz);
        },
    };

    /// <summary>Opens the quiz that is available to the player, and answers its first questions.</summary>
    static async Task OpenQuiz(int answerCount)
    {
        await PageRoute.OpenPageAndWaitUntilLoaded(PopUpSurvey.PageName);
        World.Current.Scenes.Find<PopUpSurvey>()!.OpenSurvey();

        // always chooses the first answer, so that the screenshots always show the same result
        for (var answer = 0; answer < answerCount; answer++)
        {
            var firstPicture = World.Current.Scenes.Find<PersonalityQuizView>()!.VisibleButtons[0];
            firstPicture.Clicked.Invoke();
        }
    }
}
