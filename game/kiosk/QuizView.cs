namespace Vantor.UI;

/// <summary>A quiz on a sheet of the newspaper. The tap on the result says that the player is done.</summary>
public sealed class QuizView : Component, ISurveyView
{
    const float CardWidth = 172, CardHeight = 204, PortraitSize = 230, TurnTime = 0.18f;

    readonly List<int> taps = [];
    Quiz quiz = null!;
    SceneObject page = null!;

    public event Action? MessageReceived;

    /// <summary>The picture of each result, in the order in which they lie.</summary>
    public List<Button> Choices { get; } = [];

    public static ISurveyView Open(SceneObject place) => place.Child("quiz").Filling().Add<QuizView>();

    public void Load(string address)
    {
        quiz = Quiz.Find(address) ?? throw new ArgumentException($"This is no quiz: {address}");
        ShowQuestion();
    }

    public void Close() => Object.Destroy();

    SceneObject NewPage()
    {
        Choices.Clear();
        if (taps.Count > 0)
            page.Destroy();
        return page = Object.Child("page").Filling();
    }

    void ShowQuestion()
    {
        var (sheet, question) = (NewPage(), taps.Count);
        sheet.Text($"{question + 1} / {quiz.Questions.Length}", Theme.Label with { Align = TextAlign.Centre }).Object.Pinned(new(0.5f, 1), new(200, 24), new(0, -8));
        sheet.Text(quiz.Text($"{question + 1}"), Newsprint.Headline with { Size = 28 }).Object.Pinned(new(0.5f, 1), new(640, 80), new(0, -40));
        var row = sheet.Row(null, Theme.Room, name: "pictures").Pinned(new(0.5f, 1), new(4 * CardWidth + 3 * Theme.Room, CardHeight), new(0, -190)).Centred();
        for (var index = 0; index < quiz.Results.Length; index++)
        {
            var result = index;
            var card = row.Pressable(Theme.ButtonOf(Style.Quiet).Box, () => Choose(result), $"picture {index}",
                face => face.Picture(Icons.Portrait(quiz.Questions[question][result]), CardWidth - 26).Object.Pinned(new(0.5f), new(CardWidth - 26), new(0, 2))).Heard();
            card.Object.Sized(CardWidth, CardHeight);
            Choices.Add(card);
        }
    }

    void Choose(int result)
    {
        taps.Add(result);
        HelperCore.TriggerAudio("paper_turn");
        if (taps.Count < quiz.Questions.Length)
            ShowQuestion();
        else
            ShowResult(quiz.FindResult(taps));
    }

    /// <summary>The sheet turns over.</summary>
    void ShowResult(int result)
    {
        var (sheet, name) = (NewPage(), quiz.Results[result]);
        sheet.Text(quiz.Text(name), Newsprint.Headline with { Size = 38 }).Object.Pinned(new(0.5f, 1), new(640, 56), new(0, -4));
        var frame = sheet.Child("portrait").Pinned(new(0.5f, 1), new(PortraitSize), new(0, -66));
        frame.Painted(Newsprint.Evening with { Border = 2, BorderColour = Newsprint.Line });
        frame.Picture(Icons.Portrait(quiz.Portraits[result]), PortraitSize - 8).Object.Pinned(new(0.5f), new(PortraitSize - 8));
        sheet.Text(quiz.Text($"{name}_text"), Theme.Message).Object.Pinned(new(0.5f, 1), new(600, 56), new(0, -302));
        var thanks = sheet.ActionButton(Style.Buy, new LocalizedText(Texts.Base, "collect"), () => MessageReceived?.Invoke(), 240).OnEnter();
        thanks.Object.Pinned(new(0.5f, 0), new(240, Theme.ButtonHeight), new(0, 6));
        Choices.Add(thanks.button);
        sheet.LocalScale = new(0.02f, 1, 1);
        sheet.TweenScale(Vector3.One, TurnTime, Ease.QuadOut);
    }
}
