namespace Vantor;

/// <summary>Checks the text of a field when the player has finished typing, and may replace it.</summary>
public class InputValidatorController : Component
{
    public TextField inputField = null!;
    public ValidatorBase validatorBase = new CensorValidateOverrideText();

    protected override void OnCreated()
    {
        // without a field of its own, this component checks the field on the same object
        inputField ??= Object.Get<TextField>()!;
        inputField.EditEnded.Add(OnEndEdit);
    }

    void OnEndEdit(string text)
    {
        var valid = validatorBase.ValidateText(text);
        if (valid != text)
            inputField.Content = valid;
    }

    public abstract class ValidatorBase
    {
        /// <summary>Called when the player has finished typing. Returns the text that replaces the input, or the input itself if it can stay.</summary>
        public abstract string ValidateText(string text);
    }

    /// <summary>A validator that uses the lists of forbidden words.</summary>
    public abstract class CensorValidateText : ValidatorBase
    {
        /// <summary>The files with the forbidden words, one for each language.</summary>
        public string[] wordsAssets = Directory.GetFiles(ContentFolder.GetSubfolderPath("words"), "*.json");

        Censor? censor;

        protected Censor GetCensor() => censor ??= new Censor(GetListProfaneWords());

        IEnumerable<string> GetListProfaneWords() => wordsAssets.SelectMany(static file => JsonSerializer.Deserialize<string[]>(File.ReadAllBytes(file))!);
    }

    /// <summary>Calls one of two callbacks, depending on whether the text contains a forbidden word. Doesn't change the text.</summary>
    public sealed class CensorVaidateIsMacth : CensorValidateText
    {
        /// <summary>Called if the text contains a forbidden word.</summary>
        public CallbackList<string> onValidateCensorIsMacth = new();

        /// <summary>Called if the text contains no forbidden word.</summary>
        public CallbackList<string> onValidateCensorIsNotMacth = new();

        /// <summary>Reports to the listeners whether the text contains a forbidden word. Always returns the text unchanged.</summary>
        public override string ValidateText(string text)
        {
            var containsForbiddenWord = GetCensor().IsMatch(text);
            if (containsForbiddenWord)
                onValidateCensorIsMacth.Invoke(text);
            else
                onValidateCensorIsNotMacth.Invoke(text);
            return text;
        }
    }

    /// <summary>Replaces forbidden words with asterisks.</summary>
    public sealed class CensorValidateOverrideText : CensorValidateText
    {
        public override string ValidateText(string text) => GetCensor().CensorText(text);
    }
}
