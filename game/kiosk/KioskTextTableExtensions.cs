namespace Vantor;

/// <summary>Adds the name of the kiosk's text table to TextTables.</summary>
public static class KioskTextTableExtensions
{
    extension(TextTables)
    {
        public static string KioskTableName => "KioskLocalization";
    }
}
