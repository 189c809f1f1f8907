namespace Vantor;

/// <summary>Tells on which platform the game runs.</summary>
public static class AndroidGooglePlayTools
{
    /// <summary>Always false, because the game runs directly on a desktop computer and not as the PC edition of a mobile platform.</summary>
    public static bool isPC => false;
}

/// <summary>A step of the game's start that does nothing, because its service starts by itself.</summary>
public abstract class ServicePlaceholderSystem : InitializationSystem
{
    protected override Task<bool> Initialize() => Task.FromResult(true);
}

public class DevToDevInitializationController : ServicePlaceholderSystem;

public class SingularInitializationController : ServicePlaceholderSystem;

/// <summary>Starts the social service. The game's start doesn't wait for it.</summary>
public class FacebookInitializationController : InitializationSystem
{
    public ISocialService social = null!;

    protected override async Task<bool> Initialize()
    {
        // the game starts without the service, which isn't available until this method returns true
        MarkCompletedEarly(succeeded: false);
        await Wait.NextFrame();

        var isAvailable = social.IsInitialized || await social.Initialize();
        if (!isAvailable)
            return false;

        social.ReportAppStart();
        return true;
    }
}

/// <summary>The service through which players find their friends.</summary>
public interface ISocialService
{
    bool IsInitialized { get; }

    Task<bool> Initialize();

    /// <summary>Tells the social service that the game has started.</summary>
    void ReportAppStart();

    void ReportPurchase(decimal amount, string currency, string productId);
}

/// <summary>Used on computers without a social service. It never starts.</summary>
public class NullSocialService : ISocialService
{
    public bool IsInitialized => false;

    public Task<bool> Initialize() => Task.FromResult(false);

    public void ReportAppStart() { }

    public void ReportPurchase(decimal amount, string currency, string productId) { }
}
