namespace Vantor;

/// <summary>The platform on which the game runs.</summary>
public static class AndroidGooglePlayTools
{
    /// <summary>The computer edition of the platform's games service; the desktop is a platform of its own.</summary>
    public static bool isPC => false;
}

/// <summary>Holds the place of a service that starts by itself.</summary>
public abstract class WaitingServiceSystem : InitializationSystem
{
    protected override Task<bool> Initialize() => Task.FromResult(true);
}

public class DevToDevInitializationController : WaitingServiceSystem;

public class SingularInitializationController : WaitingServiceSystem;

/// <summary>Starts the social service; the start doesn't wait for it.</summary>
public class FacebookInitializationController : InitializationSystem
{
    public ISocialService social = null!;

    protected override async Task<bool> Initialize()
    {
        CompleteEarly(succeeded: false);
        await Wait.NextFrame();
        if (!social.IsInitialized && !await social.Initialize())
            return false;
        social.ActivateApp();
        return true;
    }
}

/// <summary>The service by which players find their friends.</summary>
public interface ISocialService
{
    bool IsInitialized { get; }

    Task<bool> Initialize();

    /// <summary>Tells it that the game runs.</summary>
    void ActivateApp();

    void LogPurchase(decimal amount, string currency, string productId);
}

/// <summary>For computers without such a service: it never starts.</summary>
public class NoSocialService : ISocialService
{
    public bool IsInitialized => false;

    public Task<bool> Initialize() => Task.FromResult(false);

    public void ActivateApp() { }

    public void LogPurchase(decimal amount, string currency, string productId) { }
}
