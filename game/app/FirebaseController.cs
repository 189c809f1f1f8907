using Engine;
using Vantor.Web;

namespace Vantor;

/// <summary>Keeps who is signed in where the rest of the game finds it.</summary>
public partial class FirebaseController
{
    sealed class Session
    {
        public IIdentityService? Auth;
        public string UserId = "";
        public string UserToken = "";
    }

    static Session Now => World.Current.Slot<Session>();

    public static IIdentityService? Auth
    {
        get => Now.Auth;
        set => Now.Auth = value;
    }

    public static IdentityUser? User => Auth?.CurrentUser;

    /// <summary>The identity in use; empty when nobody is signed in.</summary>
    public static string UserId
    {
        get => Now.UserId;
        set => Now.UserId = value;
    }

    /// <summary>The token fetched last; sent with every request.</summary>
    public static string UserToken
    {
        get => Now.UserToken;
        set => Now.UserToken = value;
    }

    /// <summary>Fetches a fresh token; a failure leaves the one that is there.</summary>
    public static async Task GetToken() => UserToken = User is null ? "" : await Auth!.FetchToken();
}
