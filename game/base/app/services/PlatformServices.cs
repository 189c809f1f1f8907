using Vantor.Ads;

namespace Vantor;

/// <summary>The platform's services that the game uses. They are set when the game starts.</summary>
public sealed class PlatformServices
{
    public IGamesService Games = null!;
    public ISocialService Social = new NullSocialService();
    public IEventAnalyticsService EventAnalytics = new NullAnalyticsService();
    public IAttributionService Attribution = new NullAnalyticsService();

    /// <summary>Creates the view of an external survey as a child of an object.</summary>
    public Func<SceneObject, ISurveyView> CreateSurveyView = static _ => throw new NotSupportedException("There is no survey service");
    public IPaymentService Payments = null!;
    public IAdService Ads = null!;
}
