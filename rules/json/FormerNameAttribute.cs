using System.Text.Json.Serialization.Metadata;

namespace Vantor;

/// <summary>Gives an earlier name of a stored field. Data with the earlier name can still be read, and is saved under the new name.</summary>
[AttributeUsage(AttributeTargets.Field, AllowMultiple = true)]
public sealed class FormerNameAttribute(string name) : Attribute
{
    public string Name => name;

    /// <summary>Adds a JSON property for each former name in a record type. Reading such a property sets the field that had this name.</summary>
    internal static void AcceptFormerNames(JsonTypeInfo type)
    {
        foreach (var field in type.Properties.ToArray())
        {
            var formerNames = field.AttributeProvider?.GetCustomAttributes(typeof(FormerNameAttribute), inherit: false) ?? [];
            foreach (FormerNameAttribute formerName in formerNames)
            {
                // this property has no getter, so it is only read from JSON and never written
                var property = type.CreateJsonPropertyInfo(field.PropertyType, formerName.Name);
                property.Set = field.Set;
                property.CustomConverter = field.CustomConverter;
                type.Properties.Add(property);
            }
        }
    }
}
