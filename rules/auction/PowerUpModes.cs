namespace Vantor.SettingsData;

/// <summary>Which helps each kind of auction has.</summary>
public static class PowerUpModes
{
    static readonly Dictionary<GameplayType, string[]> ids = new()
    {
        [GameplayType.CLASSIC] = ["kick", "calculator", "scOffer"],
        [GameplayType.SPECIAL] = ["kick", "calculator", "scOffer"],
        [GameplayType.DUTCH] = ["expellerBoot", "wallet"],
        [GameplayType.BIG_5] = ["kickBig5", "scOfferBig5"],
        [GameplayType.GUESS_THE_PRICE] = ["minusTwo", "expertTip", "swap", "retry"],
    };

    extension(GameplayType type)
    {
        public IReadOnlyList<string> PowerUpIds => ids.GetValueOrDefault(type) ?? [];
    }
}
