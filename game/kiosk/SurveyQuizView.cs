namespace Vantor.UI;

/// <summary>
/// Shows a quiz on a sheet of the newspaper. Raises <see cref="MessageReceived"/> when the player has seen the result and collects the reward.
/// </summary>
public sealed class SurveyQuizView : Component, ISurveyView
{
    const float CardWidth = 172, CardHeight = 252, PhotoWidth = 330, PhotoHeight = 456, TurnTime = 0.18f;

    readonly List<int> chosenResults = [];
    SurveyQuiz quiz = null!;
    SceneObject page = null!;

    public event Action? MessageReceived;

    /// <summary>The buttons on the current sheet: the pictures of a question in the order of the results, or the button that collects the reward.</summary>
    public List<Button> Buttons { get; } = [];

    public static ISurveyView Open(SceneObject parent) => parent.Child("quiz").FillParent().Add<SurveyQuizView>();

    public void Load(string address)
    {
        quiz = SurveyQuiz.Find(address) ?? throw new ArgumentException($"This is no quiz: {address}");
        ShowQuestion();
    }

    public void Close() => Object.Destroy();

    SceneObject NewPage()
    {
        Buttons.Clear();
        if (chosenResults.Count > 0)
            page.Destroy();
        return page = Object.Child("page").FillParent();
    }

    void ShowQuestion()
    {
        var (sheet, question) = (NewPage(), chosenResults.Count);
        sheet.Text($"{question + 1} / {quiz.Questions.Length}", Theme.Label with { Align = TextAlign.Centre }).Object
            .PinAt(new(0.5f, 1), new(200, 24), new(0, -8));
        sheet.Text(quiz.Text($"{question + 1}"), NewspaperStyle.Headline with { Size = 32 }).Object.PinAt(new(0.5f, 1), new(700, 92), new(0, -44));
        var row = sheet.Row(null, Theme.SpacingM, name: "pictures")
            .PinAt(new(0.5f, 1), new(4 * CardWidth + 3 * Theme.SpacingM, CardHeight), new(0, -172)).CentreChildren();
        for (var index = 0; index < quiz.Results.Length; index++)
        {
            var result = index;
            var card = row.PressableBox(Theme.GetButtonStyle(ButtonStyle.Secondary).Box, () => Choose(result), $"picture {index}",
                face => face.Picture(Icons.Portrait(quiz.Questions[question][result]), CardWidth - 26).Object.PinAt(new(0.5f),
                    new(CardWidth - 26), new(0, 2))).AddClickSound();
            card.Object.SetSize(CardWidth, CardHeight);
            Buttons.Add(card);
        }
    }

    void Choose(int result)
    {
        chosenResults.Add(result);
        HelperCore.TriggerAudio("paper_turn");
        if (chosenResults.Count < quiz.Questions.Length)
            ShowQuestion();
        else
            ShowResult(quiz.FindResult(chosenResults));
    }

    /// <summary>Turns the sheet over and shows the result of the quiz.</summary>
    void ShowResult(int result)
    {
        var (sheet, name) = (NewPage(), quiz.Results[result]);
        var photo = sheet.Child("portrait").PinAt(new(0, 1), new(PhotoWidth, PhotoHeight), new(Theme.SpacingXS, -Theme.SpacingL));
        photo.AddBackground(NewspaperStyle.PictureBackground with { Border = 2, BorderColour = NewspaperStyle.Line });
        photo.Add<Mask>();
        photo.Picture(Icons.Portrait(quiz.Portraits[result]), PhotoWidth + Theme.SpacingL).Object.PinAt(new(0.5f, 0), new(PhotoWidth + Theme.SpacingL));
        var story = sheet.Child("story").PinAt(new(1, 1), new(360, PhotoHeight), new(-Theme.SpacingXS, -Theme.SpacingL));
        story.Text(quiz.Text(name), NewspaperStyle.Headline with { Size = 40, Align = TextAlign.Left }).Object.PinAt(new(0, 1), new(360, 104));
        story.Text(quiz.Text($"{name}_text"), Theme.Body with { Size = 23, MinSize = 15 }).Object.PinAt(new(0, 1), new(360, 190), new(0, -112));
        var thanks = story.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Base, "collect"), () => MessageReceived?.Invoke(), 360).PressOnEnter();
        thanks.Object.PinAt(Vector2.Zero, new(360, Theme.ButtonHeight));
        Buttons.Add(thanks.button);
        sheet.LocalScale = new(0.02f, 1, 1);
        sheet.TweenScale(Vector3.One, TurnTime, Ease.QuadOut);
    }
}
