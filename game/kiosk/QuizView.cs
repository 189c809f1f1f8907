namespace Vantor.UI;

/// <summary>Shows a quiz on a sheet of the newspaper. Raises <see cref="MessageReceived"/> when the player confirms the result.</summary>
public sealed class QuizView : Component, ISurveyView
{
    const float CardWidth = 172, CardHeight = 252, PhotoWidth = 330, PhotoHeight = 456, TurnTime = 0.18f;

    readonly List<int> taps = [];
    Quiz quiz = null!;
    SceneObject page = null!;

    public event Action? MessageReceived;

    /// <summary>The current buttons: the pictures of a question in the order of the results, or the one button beside the result.</summary>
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
        sheet.Text(quiz.Text($"{question + 1}"), Newsprint.Headline with { Size = 32 }).Object.Pinned(new(0.5f, 1), new(700, 92), new(0, -44));
        var row = sheet.Row(null, Theme.Room, name: "pictures").Pinned(new(0.5f, 1), new(4 * CardWidth + 3 * Theme.Room, CardHeight), new(0, -172)).Centred();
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

    /// <summary>Turns the sheet over and shows the result.</summary>
    void ShowResult(int result)
    {
        var (sheet, name) = (NewPage(), quiz.Results[result]);
        var photo = sheet.Child("portrait").Pinned(new(0, 1), new(PhotoWidth, PhotoHeight), new(Theme.Gap, -Theme.Wide));
        photo.Painted(Newsprint.Evening with { Border = 2, BorderColour = Newsprint.Line });
        photo.Add<Mask>();
        photo.Picture(Icons.Portrait(quiz.Portraits[result]), PhotoWidth + Theme.Wide).Object.Pinned(new(0.5f, 0), new(PhotoWidth + Theme.Wide));
        var story = sheet.Child("story").Pinned(new(1, 1), new(360, PhotoHeight), new(-Theme.Gap, -Theme.Wide));
        story.Text(quiz.Text(name), Newsprint.Headline with { Size = 40, Align = TextAlign.Left }).Object.Pinned(new(0, 1), new(360, 104));
        story.Text(quiz.Text($"{name}_text"), Theme.Body with { Size = 23, MinSize = 15 }).Object.Pinned(new(0, 1), new(360, 190), new(0, -112));
        var thanks = story.ActionButton(Style.Buy, new LocalizedText(Texts.Base, "collect"), () => MessageReceived?.Invoke(), 360).OnEnter();
        thanks.Object.Pinned(Vector2.Zero, new(360, Theme.ButtonHeight));
        Choices.Add(thanks.button);
        sheet.LocalScale = new(0.02f, 1, 1);
        sheet.TweenScale(Vector3.One, TurnTime, Ease.QuadOut);
    }
}
