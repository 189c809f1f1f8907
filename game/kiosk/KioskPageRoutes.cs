using Vantor.App;

namespace Vantor;

/// <summary>Opens the questions and results of both quizzes, for screenshots.</summary>
public sealed class KioskPageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        new("quiz question", static () => Answer(0)),
        new("quiz result", static () => Answer(5)),
        Second("quiz of finds question", 1),
        Second("quiz of finds result", 5),
    ];

    static PageRoute Second(string name, int answerCount) => new(name, () => Answer(answerCount))
    {
        PreparePlayer = static player =>
        {
            player.playerStatus.level = Math.Max(player.playerStatus.level, 24);
            player.playerSurveys.collectedSurveys.Add("quiz_bidder");
        },
    };

    static async Task Answer(int answerCount)
    {
        await PageRoute.Open(PopUpSurvey.PageName);
        World.Current.Scenes.Find<PopUpSurvey>()!.OpenSurvey();
        for (; answerCount > 0; answerCount--)
            World.Current.Scenes.Find<SurveyQuizView>()!.Buttons[0].Clicked.Invoke();
    }
}
