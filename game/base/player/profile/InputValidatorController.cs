namespace Vantor;

/// <summary>Looks at what was written into a field, and may put something else there.</summary>
public class InputValidatorController : Component
{
    public TextField inputField = null!;
    public ValidatorBase validatorBase = new CensorValidateOverrideText();

    protected override void OnCreated()
    {
        inputField ??= Object.Get<TextField>()!;
        inputField.Ended.Add(OnEndEdit);
    }

    void OnEndEdit(string text)
    {
        var valid = validatorBase.ValidateText(text);
        if (valid != text)
            inputField.Content = valid;
    }

    public abstract class ValidatorBase
    {
        /// <summary>The text that belongs into the field.</summary>
        public abstract string ValidateText(string text);
    }

    /// <summary>Knows the words that players may not write.</summary>
    public abstract class CensorValidateText : ValidatorBase
    {
        /// <summary>Files of words; each language has one.</summary>
        public string[] wordsAssets = Directory.GetFiles(ContentFolder.Find("words"), "*.json");

        Censor? censor;

        protected Censor GetCensor() => censor ??= new Censor(GetListProfaneWords());

        IEnumerable<string> GetListProfaneWords() => wordsAssets.SelectMany(static file => JsonSerializer.Deserialize<string[]>(File.ReadAllBytes(file))!);
    }

    /// <summary>Tells whether there is a forbidden word.</summary>
    public sealed class CensorVaidateIsMacth : CensorValidateText
    {
        public CallbackList<string> onValidateCensorIsMacth = new();
        public CallbackList<string> onValidateCensorIsNotMacth = new();

        public override string ValidateText(string text)
        {
            (GetCensor().IsMatch(text) ? onValidateCensorIsMacth : onValidateCensorIsNotMacth).Invoke(text);
            return text;
        }
    }

    /// <summary>Writes stars over forbidden words.</summary>
    public sealed class CensorValidateOverrideText : CensorValidateText
    {
        public override string ValidateText(string text) => GetCensor().CensorText(text);
    }
}
