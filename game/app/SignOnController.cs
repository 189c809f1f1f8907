namespace Vantor;

/// <summary>Signs the player in.</summary>
public partial class SignOnController
{
    public enum SignOnType
    {
        ANONYMOUS = 0,
        GOOGLE_PLAY = 1,
        APPLE = 2,
        APPLE_GAME_CENTER = 3,
    }
}
