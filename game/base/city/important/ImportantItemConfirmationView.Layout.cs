namespace Vantor.UI;

partial class ImportantItemConfirmationView
{
    const float PortraitSize = 140;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("important item").FillParent();
        var view = root.Add<ImportantItemConfirmationView>();
        var dialog = root.AddDialog(new(TextTables.Rewards, "important_title"), view.BuildPanel, width: 620, close: view.ClosePopup);
        var page = dialog.ConvertToPage(PageName);
        page.onEnterPage.Add(view.OnEnterPage);
        page.onExitPage.Add(view.OnExitPage);
        return page;
    }

    void BuildPanel(SceneObject panel)
    {
        var questionRow = panel.AddRow(spacing: Theme.SpacingM);
        questionRow.AddRoundPortrait(CharacterType.DOZAVEVI, ExpressionType.THOUGHTFUL, PortraitSize);
        question = questionRow.AddEmptyText(Theme.Body);
        question.Object.SetSize(grow: 1);
        questionRow.CentreChildrenVertically();

        // the Enter key keeps the item
        var buttons = panel.AddRow();
        buttons.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.Rewards, "important_yes"), () => AnswerAndClose(accepted: true));
        buttons.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Rewards, "important_no"), () => AnswerAndClose(accepted: false))
            .PressOnEnterKey();
    }
}
