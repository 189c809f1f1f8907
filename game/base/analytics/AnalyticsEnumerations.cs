namespace Vantor.Analytics;

/// <summary>The providers that receive an analytics event. No flag means all of them.</summary>
[Flags]
public enum AnalyticsScope
{
    ALWAYS_SEND = 0,
    REVENUE_IAP = 1,
    REVENUE_ADS = 2,
    TECHNICAL = 4,
    GAME = 8,
    CRM = 16,
    OTHER = 32,
    UA = 64,
}

/// <summary>The category with which an event is sent to the providers. NONE sends it without a category.</summary>
public enum AnalyticsCategory
{
    NONE = 0,
    TUTORIAL_PROGRESSION = 1,
    PROGRESSION_START = 2,
    PROGRESSION_END = 3,
    LEVELLING = 4,
    VIRTUAL_CURRENCY_PAYMENT = 5,
    CURRENCY_ACCRUAL = 6,
    CURRENT_BALANCE = 7,
    OTHER = 8,
}
